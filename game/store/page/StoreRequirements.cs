namespace Vantor;

/// <summary>Checks by its rules whether a product or group is in the store, and records when it appeared and ended.</summary>
/// <param name="window">Stores both times; null for something without rules.</param>
/// <param name="needsPayments">True if it also needs a working payment service.</param>
public sealed class StoreRequirements(List<EntryRulesData> showWhen, List<EntryRulesData> hideWhen, StoreAvailabilityData? window, bool needsPayments = false)
{
    /// <summary>The group, if it may appear again some time after its end; otherwise null.</summary>
    public GroupData? Resettable { get; init; }

    /// <summary>True if something that has ended stays hidden until it is reset, even if its rules are met again.</summary>
    public bool StaysHiddenAfterEnd { get; init; }

    public StoreAvailabilityData? Window => window;

    /// <summary>Returns true if all the rules for showing it are met, and none of those for hiding it.</summary>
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
            isHidden |= StaysHiddenAfterEnd;
            if (Resettable is { isResettable: true } group && customer.Now > end.AddMinutes(group.resettableDelayInMinutes))
                window.ScheduleReset();
        }
        return isShown && !isHidden;
    }

    /// <summary>Returns the time at which a rule hides it; null if no rule depends on the time.</summary>
    public DateTime? GetEnd()
    {
        DateTime? end = null;
        foreach (var rule in hideWhen)
            if (rule.GetEnd(window) is { } time && time != DateTime.MaxValue && !(time >= end))
                end = time;
        return end;
    }
}
