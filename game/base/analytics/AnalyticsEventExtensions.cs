namespace Vantor;

/// <summary>Shortcuts for the events that features send to analytics.</summary>
public static class AnalyticsEventExtensions
{
    extension(HelperCore)
    {
        public static void SetVirtualPurchaseExtraInfo(string actionIdSuffix) => Send(new TriggerVirtualTransactionExtraInfo(actionIdSuffix));
    }
}
