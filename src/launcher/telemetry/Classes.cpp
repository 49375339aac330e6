#include "launcher/telemetry/Classes.h"

#include "launcher/telemetry/UT_ReportManagerImpl.h"

void Describe(engine::Class<UT_ReportManagerImpl>& type) {
  using T = UT_ReportManagerImpl;
  type.Base<engine::Behaviour>()
      .StaticProperty<&T::Instance>("Instance")
      .Method<&T::Init>("Init")
      .Method<&T::OnGameStart>("OnGameStart")
      .Method<&T::OnLoadAssets>("OnLoadAssets")
      .Method<&T::OnCGStart>("OnCGStart")
      .Method<&T::OnEnterMainCity>("OnEnterMainCity")
      .Method<&T::ReportAverageFPS>("ReportAverageFPS")
      .Method<&T::ReportPing>("ReportPing")
      .Method<&T::ReportCommonData>("ReportCommonData")
      .Method<&T::ReportCommonDataLua>("ReportCommonDataLua")
      .Method<&T::PostClientIP>("PostClientIP")
      .Method<&T::UpLoadClientLog>("UpLoadClientLog")
      .Method<&T::UploadClientLogCallback>("UploadClientLogCallback")
      .Method<&T::UpdateInterfaceLatency>("UpdateInterfaceLatency")
      .Method<&T::ReportInterfaceLatency>("ReportInterfaceLatency")
      .Method<&T::CheckInterfaceConfig>("CheckInterfaceConfig")
      .Method<&T::RefreshLastInterfaceData>("RefreshLastInterfaceData")
      .Method<&T::GetInterfaceUrl>("GetInterfaceUrl")
      .Method<&T::SetInterfaceEnable>("SetInterfaceEnable")
      .Method<&T::ReportDownloadTime>("ReportDownloadTime")
      .Method<[](T& self, float fStartTime) { self.RunTask(self.DownloadJsonConfigFromCDN(fStartTime)); }>(
          "DownloadJsonConfigFromCDN")
      .Property<&T::pro_ReportConfigPath>("pro_ReportConfigPath")
      .Field<&T::m_kDataPostUrl>("m_kDataPostUrl")
      .Field<&T::m_kClientIPUrl>("m_kClientIPUrl")
      .Field<&T::m_kappid>("m_kappid")
      .Field<&T::m_kappkey>("m_kappkey")
      .Field<&T::m_fRecordFPSWaitTime>("m_fRecordFPSWaitTime")
      .Field<&T::m_kDeviceID>("m_kDeviceID")
      .Field<&T::m_kChannelID>("m_kChannelID")
      .Field<&T::m_kDeviceIDFA>("m_kDeviceIDFA")
      .Field<&T::m_kDeviceType>("m_kDeviceType")
      .Field<&T::m_kdeviceType>("m_kdeviceType")
      .Field<&T::m_kOSName>("m_kOSName")
      .Field<&T::m_kClientVersion>("m_kClientVersion")
      .Field<&T::m_kMobilePhoneSignal>("m_kMobilePhoneSignal")
      .Field<&T::m_kuid>("m_kuid")
      .Field<&T::m_bRecordLogger>("m_bRecordLogger")
      .Field<&T::m_kAllFPS>("m_kAllFPS")
      .Field<&T::m_fLastFPSRecordTime>("m_fLastFPSRecordTime")
      .Field<&T::m_fFPS>("m_fFPS")
      .Field<&T::m_bInitialized>("m_bInitialized");
}

void RegisterTelemetryClasses() {
  engine::Register<UT_ReportManagerImpl>("UT_ReportManagerImpl");
}
