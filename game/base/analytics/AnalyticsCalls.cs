namespace Vantor;

/// <summary>What features tell the analytics.</summary>
public static class AnalyticsCalls
{
    extension(HelperCore)
    {
        public static void SetVirtualPurchaseExtraInfo(string actionIdSuffix) => Send(new TriggerVirtualTransactionExtraInfo(actionIdSuffix));
    }
}
