namespace Vantor.Events;

/// <summary>Sends an event to the analytics services. Its scope decides which of these services receive it.</summary>
public record TriggerAnalytics(
    AnalyticsScope scope, AnalyticsData analyticsData, AnalyticsCategory category = AnalyticsCategory.NONE) : GameEvent;

/// <summary>Adds a suffix to the name under which analytics records the current purchase.</summary>
public record TriggerVirtualTransactionExtraInfo(string suffix) : GameEvent;

/// <summary>Reports changes of the player's currencies to analytics before the server has confirmed them.</summary>
public record TriggerUpdateVirtualTransactionChanges(Dictionary<CurrencyType, long> changes) : GameEvent
{
    public TriggerUpdateVirtualTransactionChanges(CurrencyType currencyType, long change)
        : this(new Dictionary<CurrencyType, long> { [currencyType] = change }) { }
}

public record OnSessionStateChanged(SessionEventTrackingType eventTrackingType) : GameEvent;
