namespace Vantor;

/// <summary>Checks whether a product or a group of products is available in the store. Also stores when it became available and when it ended.</summary>
/// <param name="availability">The record that stores these two times; null if there are no rules.</param>
/// <param name="needsPayments">True if the product is only available while the payment service works.</param>
public sealed class StoreRequirements(
    List<EntryRulesData> showWhen, List<EntryRulesData> hideWhen, StoreAvailabilityData? availability, bool needsPayments = false)
{
    /// <summary>The group of products to which the rules belong; null for a single product. Some groups can appear again some time after their end.</summary>
    public GroupData? ProductGroup { get; init; }

    /// <summary>True if a group of products that has ended stays hidden, even if the conditions for showing the group are met again.</summary>
    public bool StaysHiddenAfterEnd { get; init; }

    /// <summary>True after a rule has hidden the product. The reset of a group makes this false again.</summary>
    public bool HasEnded => availability?.endDate is not null;

    /// <summary>
    /// Checks whether all rules for showing the product are met, and none of the rules for hiding it. Also stores when the product first appeared, and when it
    /// ended.
    /// </summary>
    public bool CheckAvailability()
    {
        var customer = StoreCustomer.Current;
        var canPay = !needsPayments || customer.CanPayWithRealMoney;
        var canBeShown = canPay && AreAllMet(showWhen, customer);
        if (canBeShown)
            availability?.startedDate ??= customer.Now;

        // some of these rules hide the product a certain time after its start, so the start date must be stored before
        var mustBeHidden = IsAnyMet(hideWhen, customer);
        if (mustBeHidden)
            availability?.endDate ??= customer.Now;

        var staysHidden = StaysHiddenAfterEnd && HasEnded;
        ScheduleResetIfDue(customer.Now);
        return canBeShown && !mustBeHidden && !staysHidden;
    }

    // The next two methods use loops instead of lambdas, which would allocate memory: the store checks all its products several times a second.

    bool AreAllMet(List<EntryRulesData> rules, IStoreCustomer customer)
    {
        foreach (var rule in rules)
            if (!rule.IsMet(customer, availability))
                return false;
        return true;
    }

    bool IsAnyMet(List<EntryRulesData> rules, IStoreCustomer customer)
    {
        foreach (var rule in rules)
            if (rule.IsMet(customer, availability))
                return true;
        return false;
    }

    /// <summary>Lets a group of products appear again, if its settings allow this and enough time has passed since its end.</summary>
    void ScheduleResetIfDue(DateTime now)
    {
        if (ProductGroup is not { isResettable: true } group)
            return;

        // the reset clears the dates when the group appeared and ended, so that it can appear again
        var resetDate = availability?.endDate?.AddMinutes(group.resettableDelayInMinutes);
        if (now > resetDate)
            availability?.ScheduleReset();
    }

    /// <summary>Returns the earliest time at which a rule hides the product; null if no rule depends on the time.</summary>
    public DateTime? GetEndDate()
    {
        DateTime? earliest = null;
        foreach (var rule in hideWhen)
        {
            var date = rule.GetDateWhenMet(availability);

            // MaxValue stands for a date that can't be read. Such a rule never hides the product
            if (date is null || date == DateTime.MaxValue)
                continue;

            if (earliest is null || date < earliest)
                earliest = date;
        }

        return earliest;
    }
}
