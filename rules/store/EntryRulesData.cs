namespace Vantor.SettingsData;

/// <summary>One rule that decides whether a product or group of the store is shown or hidden.</summary>
public class EntryRulesData
{
    public StoreSettings.BehaviourRules type;
    public StoreSettings.ComparisonType comparisonType;
    public int value;
    public string? extraValue;

    /// <summary>The value of <see cref="extraValue"/> that <see cref="parsedDate"/> comes from, or null if no date was parsed yet.</summary>
    string? parsedText;
    DateTime parsedDate;

    /// <summary>The date that a rule of the type DATE contains. If it can't be read, this is DateTime.MaxValue, and the rule is never met.</summary>
    [JsonIgnore]
    public DateTime Date
    {
        get
        {
            // This is called several times a second, so the text is converted only when it has changed.
            var text = extraValue ?? "";
            if (text != parsedText)
            {
                parsedText = text;
                parsedDate = ParseDate(text) ?? DateTime.MaxValue;
            }

            return parsedDate;
        }
    }

    static DateTime? ParseDate(string text)
    {
        const DateTimeStyles utc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
        return DateTime.TryParse(text, CultureInfo.InvariantCulture, utc, out var date) ? date : null;
    }

    /// <summary>The material that a rule of the type MATERIALS checks. All texts except "BRICK" stand for tools.</summary>
    CurrencyType Material => extraValue == nameof(CurrencyType.BRICK) ? CurrencyType.BRICK : CurrencyType.TOOL;

    public bool IsAfterDate(DateTime now) => type == StoreSettings.BehaviourRules.DATE && now >= Date;

    public bool IsBeforeDate(DateTime now) => type == StoreSettings.BehaviourRules.DATE && Date != DateTime.MaxValue && now < Date;

    /// <summary>Returns the time from which a date or timer rule is met.
    /// The result is null for all other rules, and for timers that haven't started yet.</summary>
    public DateTime? GetDateWhenMet(StoreAvailabilityData? availability) => type switch
    {
        StoreSettings.BehaviourRules.DATE => Date,
        StoreSettings.BehaviourRules.TIMER_IN_MINUTES => availability?.startedDate?.AddMinutes(value),
        _ => null,
    };

    /// <summary>Checks whether this rule applies to the player now.</summary>
    /// <param name="availability">Tells since when the product or group is shown. Timers start at this time.</param>
    public bool IsMet(IStoreCustomer customer, StoreAvailabilityData? availability) => type switch
    {
        StoreSettings.BehaviourRules.LEVEL => customer.LevelAndNetworth.level >= value,
        StoreSettings.BehaviourRules.DATE or StoreSettings.BehaviourRules.TIMER_IN_MINUTES => customer.Now >= GetDateWhenMet(availability),
        StoreSettings.BehaviourRules.PRODUCT_AMOUNT_BOUGHT_MORE_THAN => customer.StoreHistory.GetAmountPurchased(extraValue ?? "") >= value,
        StoreSettings.BehaviourRules.SC => CompareWithValue(customer.Wallet.Coins),
        StoreSettings.BehaviourRules.HC => CompareWithValue(customer.Wallet.Gems),
        StoreSettings.BehaviourRules.ENERGY => CompareWithValue(customer.Wallet.energy),
        StoreSettings.BehaviourRules.NETWORTH => CompareWithValue(customer.LevelAndNetworth.GetTotalNetWorth()),
        StoreSettings.BehaviourRules.MATERIALS => CompareWithValue(customer.Wallet.GetAmountMaterial(Material)),
        StoreSettings.BehaviourRules.CAR_OWNED => customer.HaulShop.HasCar(extraValue ?? ""),
        StoreSettings.BehaviourRules.IAP_SUCCESSFULLY_INITIALIZED => customer.CanPayWithRealMoney,
        StoreSettings.BehaviourRules.CUMULATIVE_PURCHASES => CompareWithValue(customer.StoreHistory.purchaseCount),
        _ => false,
    };

    /// <summary>Checks whether all rules in showWhen are met, and none of those in hideWhen.</summary>
    public static bool AreRulesMet(List<EntryRulesData> showWhen, List<EntryRulesData> hideWhen,
        IStoreCustomer customer, StoreAvailabilityData? availability) =>
        showWhen.TrueForAll(rule => rule.IsMet(customer, availability)) && !hideWhen.Exists(rule => rule.IsMet(customer, availability));

    /// <summary>Checks whether an amount is less than the rule's value or, for most rules, at least as high.</summary>
    bool CompareWithValue(long amount) => comparisonType == StoreSettings.ComparisonType.LESS_THAN ? amount < value : amount >= value;
}
