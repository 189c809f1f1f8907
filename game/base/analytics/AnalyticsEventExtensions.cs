namespace Vantor;

/// <summary>Methods with which features send analytics events.</summary>
public static class AnalyticsEventExtensions
{
    extension(HelperCore)
    {
        public static void SetVirtualPurchaseExtraInfo(string actionIdSuffix) => Send(new TriggerVirtualTransactionExtraInfo(actionIdSuffix));
    }
}
