namespace Vantor.Analytics;

/// <summary>Adds parameters that many analytics events have in common, always in the same format.</summary>
public static class AnalyticsHelper
{
    public const string KEY_EVENT_TIME = "eventtime";
    public const string KEY_EVENT_ITEM = "item_id";
    public const string CURRENCY_ID_FORMAT = "{0}_id_{1}";
    public const string CURRENCY_AMOUNT_FORMAT = "{0}_amount_{1}";
    public const string KEY_USED_HURRY_UP = "used_hurry_up";

    public static readonly (CurrencyType Currency, string Key)[] KEY_CURRENCY_SPENT =
        [(CurrencyType.ENERGY, "energy_spent"), (CurrencyType.SC, "sc_spent"), (CurrencyType.HC, "hc_spent")];

    extension(AnalyticsParameters data)
    {
        public AnalyticsParameters AddEventTime() =>
            data.With(KEY_EVENT_TIME, GameTimeController.GetServerCurrentTime().ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture));

        public AnalyticsParameters AddEventItem(RuntimeItemData item) => data.AddEventItem(item.itemConfigId);

        public AnalyticsParameters AddEventItem(string itemConfigId) => data.With(KEY_EVENT_ITEM, itemConfigId);

        /// <summary>Adds two parameters for each currency: its ID and its total amount. The names of the parameters are numbered from 1.</summary>
        public AnalyticsParameters AddCurrencies(IEnumerable<(string Name, long Amount)> currencies, string prefix)
        {
            foreach (var (index, currency) in currencies.GroupBy(static entry => entry.Name).Index())
                data.With(string.Format(CultureInfo.InvariantCulture, CURRENCY_ID_FORMAT, prefix, index + 1), currency.Key)
                    .With(string.Format(CultureInfo.InvariantCulture, CURRENCY_AMOUNT_FORMAT, prefix, index + 1), currency.Sum(static entry => entry.Amount));
            return data;
        }

        public AnalyticsParameters AddCurrencies(IEnumerable<RewardValueDataWithString> rewards, string prefix) =>
            data.AddCurrencies(rewards.Select(static reward => (reward.rewardSubType ?? "", (long)reward.value)), prefix);

        /// <param name="usedHurryUp">How the player shortened the waiting time, or null if it ran to its end.</param>
        public AnalyticsParameters AddUsedHurryUp(string? usedHurryUp) => data.With(KEY_USED_HURRY_UP, usedHurryUp ?? nameof(CurrencyType.NONE));

        public AnalyticsParameters AddRewardsToDictionary(IEnumerable<RewardValueData> rewards) =>
            data.AddRewardsToDictionary(rewards.Select(static reward => reward.GetRewardValueDataWithString()));

        public AnalyticsParameters AddRewardsToDictionary(IEnumerable<RewardValueDataWithString>? rewards)
        {
            foreach (var reward in rewards ?? [])
                data[reward.rewardSubType ?? ""] = reward.value.ToString(CultureInfo.InvariantCulture);
            return data;
        }
    }

    public static string FormatList(object? list) => JsonSerializer.Serialize(list);

    public static string FormatBool(bool flag) => flag ? "1" : "0";

    public static string GetCostJson(params IEnumerable<CostData> costs) => FormatSums(costs.Select(static cost => (cost.currencySubType, (long)cost.price)));

    public static string GetCostJson(IEnumerable<CostData> costs, EnumType type) => GetCostJson(costs.Where(cost => cost.currencyType == type));

    public static string GetRewardJson(params IEnumerable<RewardValueData> rewards) =>
        FormatSums(rewards.Select(static reward => (reward.rewardSubType, (long)reward.value)));

    static string FormatSums(IEnumerable<(CurrencyType Currency, long Amount)> amounts) =>
        FormatList(amounts.GroupBy(static entry => entry.Currency)
            .ToDictionary(static group => group.Key.ToString(), static group => group.Sum(static entry => entry.Amount)));

    public static string GetItemJson(RuntimeItemData item) =>
        FormatList(new AnalyticsJsonItemData(GetItemCod(item), (item.itemConfig?.Data.rarity ?? Rarity.COMMON).ToString(), item.state.ToString()));

    /// <summary>Returns the part of the item's ID before the first underscore.</summary>
    public static string GetItemCod(RuntimeItemData item) => item.itemConfigId.Split('_', 2)[0];

    record AnalyticsJsonItemData(string item_cod, string rarity, string state);
}
