namespace Vantor.SettingsData;

/// <summary>One rule that shows or hides an entry of the store.</summary>
public class EntryRulesData
{
    public StoreSettings.BehaviourRules type;
    public StoreSettings.ComparisonType comparisonType;
    public int value;
    public string? extraValue;

    string? readFrom;
    DateTime date;

    /// <summary>When a date's rule is met; one that can't be read never comes.</summary>
    [JsonIgnore]
    public DateTime Date
    {
        get
        {
            // asked several times a second, but read once
            if (readFrom != extraValue || readFrom is null)
                (readFrom, date) = (extraValue ?? "", Read(extraValue) ?? DateTime.MaxValue);
            return date;
        }
    }

    static DateTime? Read(string? text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var date) ? date : null;

    public bool IsAfterDate(DateTime now) => type == StoreSettings.BehaviourRules.DATE && now >= Date;

    public bool IsBeforeDate(DateTime now) => type == StoreSettings.BehaviourRules.DATE && Date != DateTime.MaxValue && now < Date;

    /// <summary>When a rule of time is met; none for all others, and before the wait of a timer has begun.</summary>
    public DateTime? GetEnd(StoreAvailabilityData? owner) => type switch
    {
        StoreSettings.BehaviourRules.DATE => Date,
        StoreSettings.BehaviourRules.TIMER_IN_MINUTES => owner?.startedDate?.AddMinutes(value),
        _ => null,
    };

    /// <param name="owner">Since when the entry shows; timers count from there.</param>
    public bool IsMet(IStoreCustomer customer, StoreAvailabilityData? owner) => type switch
    {
        StoreSettings.BehaviourRules.LEVEL => customer.Status.level >= value,
        StoreSettings.BehaviourRules.DATE or StoreSettings.BehaviourRules.TIMER_IN_MINUTES => customer.Now >= GetEnd(owner),
        StoreSettings.BehaviourRules.PRODUCT_AMOUNT_BOUGHT_MORE_THAN => customer.Store.GetAmountPurchased(extraValue ?? "") >= value,
        StoreSettings.BehaviourRules.SC => Compare(customer.Wallet.sc),
        StoreSettings.BehaviourRules.HC => Compare(customer.Wallet.hc),
        StoreSettings.BehaviourRules.ENERGY => Compare(customer.Wallet.energy),
        StoreSettings.BehaviourRules.NETWORTH => Compare(customer.Status.GetTotalNetWorth()),
        StoreSettings.BehaviourRules.MATERIALS => Compare(customer.Wallet.GetAmountMaterial(extraValue == nameof(CurrencyType.BRICK) ? CurrencyType.BRICK : CurrencyType.TOOL)),
        StoreSettings.BehaviourRules.CAR_OWNED => customer.HaulShop.HasCar(extraValue ?? ""),
        StoreSettings.BehaviourRules.IAP_SUCCESSFULLY_INITIALIZED => customer.CanPayMoney,
        StoreSettings.BehaviourRules.CUMULATIVE_PURCHASES => Compare(customer.Store.purchaseCount),
        _ => false,
    };

    /// <summary>All rules of the one list, and none of the other.</summary>
    public static bool AreMet(List<EntryRulesData> showWhen, List<EntryRulesData> hideWhen, IStoreCustomer customer, StoreAvailabilityData? owner) =>
        showWhen.TrueForAll(rule => rule.IsMet(customer, owner)) && !hideWhen.Exists(rule => rule.IsMet(customer, owner));

    bool Compare(long amount) => comparisonType == StoreSettings.ComparisonType.LESS_THAN ? amount < value : amount >= value;
}
