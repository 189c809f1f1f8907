namespace Vantor;

/// <summary>Checks whether a product or a group of products is available in the store. Also stores when it became available and when it ended.</summary>
/// <param name="window">The record that stores these two times; null if there are no rules.</param>
/// <param name="needsPayments">True if the product is only available while the payment service works.</param>
public sealed class StoreRequirements(List<EntryRulesData> showWhen, List<EntryRulesData> hideWhen, StoreAvailabilityData? window, bool needsPayments = false)
{
    /// <summary>The group of products to which the rules belong; null for a single product. Some groups can appear again some time after their end.</summary>
    public GroupData? ResettableGroup { get; init; }

    /// <summary>True if a group of products that has ended stays hidden, even if the conditions for showing the group are met again.</summary>
    public bool StaysHiddenAfterEnd { get; init; }

    public StoreAvailabilityData? Availability => window;

    /// <summary>Checks whether all rules for showing the product are met, and none of the rules for hiding it.</summary>
    public bool CheckAvailability()
    {
        var customer = StoreCustomer.Current;
        var isShown = !needsPayments || customer.CanPayWithRealMoney;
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
            if (ResettableGroup is { isResettable: true } group && customer.Now > end.AddMinutes(group.resettableDelayInMinutes))
                window.ScheduleReset();
        }

        return isShown && !isHidden;
    }

    /// <summary>Returns the time at which a rule hides the product; null if no rule depends on the time.</summary>
    public DateTime? GetEndDate()
    {
        DateTime? end = null;
        foreach (var rule in hideWhen)
            if (rule.GetDateWhenMet(window) is { } time && time != DateTime.MaxValue && !(time >= end))
                end = time;
        return end;
    }
}
