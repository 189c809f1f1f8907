namespace Vantor;

/// <summary>Whether something of the store is there now, by its rules. It remembers since when, and until when.</summary>
/// <param name="window">None for what has no rules.</param>
/// <param name="needsPayments">It is there only once the payment service works.</param>
public sealed class StoreRequirements(List<EntryRulesData> showWhen, List<EntryRulesData> hideWhen, StoreAvailabilityData? window, bool needsPayments = false)
{
    /// <summary>For a group that begins anew some time after it has gone.</summary>
    public GroupData? Resettable { get; init; }

    /// <summary>What has gone stays away until its window begins anew, even if its rules would let it back.</summary>
    public bool EndsForGood { get; init; }

    public StoreAvailabilityData? Window => window;

    /// <summary>All rules of the one list, and none of the other.</summary>
    public bool Check()
    {
        var customer = StoreCustomer.Current;
        var isShown = !needsPayments || customer.CanPayMoney;
        foreach (var rule in showWhen)
            isShown &= rule.IsMet(customer, window);
        if (isShown)
            window?.startedDate ??= customer.Now;
        var isHidden = false;
        foreach (var rule in hideWhen)
            isHidden |= rule.IsMet(customer, window);
        if (isHidden)
            window?.endDate ??= customer.Now;
        if (window?.endDate is { } end)
        {
            isHidden |= EndsForGood;
            if (Resettable is { isResettable: true } group && customer.Now > end.AddMinutes(group.resettableDelayInMinutes))
                window.ScheduleReset();
        }
        return isShown && !isHidden;
    }

    /// <summary>The time at which it goes; none when only other things decide that.</summary>
    public DateTime? GetEnd()
    {
        DateTime? end = null;
        foreach (var rule in hideWhen)
            if (rule.GetEnd(window) is { } time && time != DateTime.MaxValue && !(time >= end))
                end = time;
        return end;
    }
}
