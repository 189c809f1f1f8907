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

        /// <summary>Adds two parameters for each currency: its ID, such as "cost_id_1", and its total amount, such as "cost_amount_1".</summary>
        public AnalyticsParameters AddCurrencies(IEnumerable<(string Id, long Amount)> currencies, string prefix)
        {
            var number = 1;
            foreach (var amountsOfCurrency in currencies.GroupBy(static entry => entry.Id))
            {
                var currencyId = amountsOfCurrency.Key;
                var totalAmount = amountsOfCurrency.Sum(static entry => entry.Amount);
                data.With(string.Format(CultureInfo.InvariantCulture, CURRENCY_ID_FORMAT, prefix, number), currencyId);
                data.With(string.Format(CultureInfo.InvariantCulture, CURRENCY_AMOUNT_FORMAT, prefix, number), totalAmount);
                number++;
            }

            return data;
        }

        public AnalyticsParameters AddCurrencies(IEnumerable<RewardValueDataWithString> rewards, string prefix) =>
            data.AddCurrencies(rewards.Select(static reward => (reward.rewardSubType ?? "", (long)reward.value)), prefix);

        /// <param name="usedHurryUp">How the player shortened the waiting time, or null if it ran to its end.</param>
        public AnalyticsParameters AddUsedHurryUp(string? usedHurryUp) => data.With(KEY_USED_HURRY_UP, usedHurryUp ?? nameof(CurrencyType.NONE));

        /// <summary>Adds a parameter for each reward. Its name is the reward's type, and its value the amount.</summary>
        public AnalyticsParameters AddRewardsToDictionary(IEnumerable<RewardValueData> rewards) =>
            data.AddRewardsToDictionary(rewards.Select(static reward => reward.GetRewardValueDataWithString()));

        public AnalyticsParameters AddRewardsToDictionary(IEnumerable<RewardValueDataWithString>? rewards)
        {
            foreach (var reward in rewards ?? [])
                data[reward.rewardSubType ?? ""] = reward.value.ToString(CultureInfo.InvariantCulture);
            return data;
        }
    }

    /// <summary>Returns a value as JSON, because all values of analytics events are texts.</summary>
    public static string FormatList(object? list) => JsonSerializer.Serialize(list);

    public static string FormatBool(bool flag) => flag ? "1" : "0";

    /// <summary>Returns the total price in each currency as a JSON object.</summary>
    public static string GetCostJson(params IEnumerable<CostData> costs) => FormatTotals(costs.Select(static cost => (cost.currencySubType, (long)cost.price)));

    /// <summary>Returns the total price in each currency as a JSON object. Ignores costs of other types.</summary>
    public static string GetCostJson(IEnumerable<CostData> costs, EnumType type) => GetCostJson(costs.Where(cost => cost.currencyType == type));

    /// <summary>Returns the total amount of each reward as a JSON object.</summary>
    public static string GetRewardJson(params IEnumerable<RewardValueData> rewards) =>
        FormatTotals(rewards.Select(static reward => (reward.rewardSubType, (long)reward.value)));

    static string FormatTotals(IEnumerable<(CurrencyType Currency, long Amount)> amounts)
    {
        var totalsByCurrency = new Dictionary<string, long>();
        foreach (var amountsOfCurrency in amounts.GroupBy(static entry => entry.Currency))
            totalsByCurrency.Add(amountsOfCurrency.Key.ToString(), amountsOfCurrency.Sum(static entry => entry.Amount));
        return FormatList(totalsByCurrency);
    }

    public static string GetItemJson(RuntimeItemData item)
    {
        var rarity = item.itemConfig?.Data.rarity ?? Rarity.COMMON;
        return FormatList(new AnalyticsJsonItemData(GetItemCod(item), rarity.ToString(), item.state.ToString()));
    }

    /// <summary>Returns the part of the item's ID before the first underscore.</summary>
    public static string GetItemCod(RuntimeItemData item) => item.itemConfigId.Split('_', 2)[0];

    record AnalyticsJsonItemData(string item_cod, string rarity, string state);
}
