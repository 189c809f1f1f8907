namespace Vantor;

/// <summary>Sends analytics events for features.</summary>
public static class AnalyticsEventExtensions
{
    extension(HelperCore)
    {
        public static void SetVirtualPurchaseExtraInfo(string actionIdSuffix) => Send(new TriggerVirtualTransactionExtraInfo(actionIdSuffix));
    }
}
