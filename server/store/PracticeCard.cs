namespace Vantor.Server;

/// <summary>Handles payments with play money, which every player gets each week. To accept real money, replace this class with a payment service.</summary>
public sealed class PracticeCard(Settings settings)
{
    /// <summary>Settings: the amounts of play money that players get, and the prices of products.</summary>
    public sealed class Terms
    {
        public int atFirst, weekly, most;

        /// <summary>The prices, by the product's id in the payment service.</summary>
        public Dictionary<string, int> prices = [];
    }

    [PlayerRecord("PracticeCard")]
    public sealed class Account
    {
        public int money;

        /// <summary>The last Monday on which the player received money.</summary>
        public DateTime filled;

        [SeparateRows(nameof(PaidOrder.receipt))]
        public List<Order> orders = [];
    }

    /// <summary>A paid order. It contains the product as it was when the player paid, because the store may change later.</summary>
    public sealed class Order : PaidOrder
    {
        public ProductData product = new();
        public DateTime paid;

        /// <summary>The building for which the product was bought; null if it isn't for a building.</summary>
        public BuildingPurchaseParameters? buildingInfo;
        public bool isFetched;
    }

    readonly Lazy<Terms> terms = new(() => settings.ReadServerData<Terms>("practice-card"));

    public PaymentsResponse GetPayments(Player player, DateTime now)
    {
        var account = AddWeeklyMoney(player, now);
        return new()
        {
            prices = [.. terms.Value.prices.Select(price => new PaymentPrice
            {
                storeProductId = price.Key,
                value = price.Value,
                text = price.Value.ToString(CultureInfo.InvariantCulture),
                isTooDear = price.Value > account.money,
                left = price.Value <= account.money
                    ? new() { key = "practice_card_left", values = [account.money, account.money - price.Value] }
                    : TellMissing(price.Key, price.Value, account, now),
                until = SoldUntil(price.Key, now),
            })],
            orders = [.. account.orders.Where(static order => !order.isFetched)
                .Select(static order => new PaidOrder { receipt = order.receipt, storeProductId = order.storeProductId, gameProductId = order.gameProductId })],
            icon = "PRACTICE_CARD",
            account = Tell(account.money < terms.Value.most ? "practice_card_money" : "practice_card_full", account),
            notice = new() { key = "practice_card_notice" },
        };
    }

    PaymentText Tell(string key, Account account) =>
        new() { key = key, values = [account.money, Math.Min(terms.Value.weekly, terms.Value.most - account.money)] };

    /// <summary>Returns a text that says after how many Mondays the player will have enough money, or that this will be too late for the product.</summary>
    PaymentText TellMissing(string storeProductId, int price, Account account, DateTime now)
    {
        var weekly = terms.Value.weekly;
        var mondays = (price - account.money + weekly - 1) / weekly;
        var key = SoldUntil(storeProductId, now) <= account.filled.AddDays(7 * mondays) ? "practice_card_too_late"
            : mondays == 1 ? "practice_card_next_monday" : "practice_card_mondays";
        return new() { key = key, values = [account.money, mondays, weekly] };
    }

    DateTime? SoldUntil(string storeProductId, DateTime now) =>
        settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByStoreProductID(storeProductId) is { } product
            ? PurchaseHandler.Find(product, settings)?.GetSaleEnd(settings, now) : null;

    /// <summary>Takes the price and creates the order. If this isn't possible, the response says why.</summary>
    public PayResponse Pay(Player player, ProductData product, DateTime now)
    {
        var account = AddWeeklyMoney(player, now);
        if (!terms.Value.prices.TryGetValue(product.pricing.storeProductId ?? "", out var price))
            return new() { problem = PaymentProblem.NOT_FOR_SALE };
        if (price > account.money)
            return new() { problem = PaymentProblem.TOO_LITTLE_MONEY };
        account.money -= price;
        var order = new Order
        {
            receipt = $"{player.Id}-{NewPlayerFactory.NewId()}",
            storeProductId = product.pricing.storeProductId!,
            gameProductId = product.gameProductId,
            product = product,
            paid = now,
        };
        account.orders.Add(order);
        return new() { order = new() { receipt = order.receipt, storeProductId = order.storeProductId, gameProductId = order.gameProductId } };
    }

    /// <summary>Returns the player's order with this receipt; null if the receipt is forged or belongs to another player.</summary>
    public static Order? FindOrder(Player player, string receipt) => player.Get<Account>().orders.Find(order => order.receipt == receipt);

    /// <summary>Returns whether the player has paid for the product, but not received it yet.</summary>
    public static bool HasUndeliveredOrder(Player player, ProductData product) =>
        player.Get<Account>().orders.Exists(order => !order.isFetched && order.gameProductId == product.gameProductId);

    /// <summary>Adds the play money for all Mondays that have passed since the last call.</summary>
    Account AddWeeklyMoney(Player player, DateTime now)
    {
        var account = player.Get<Account>();
        // a Monday starts with the daily reset, because by then it is Monday in every time zone
        var monday = LeagueWeek.GetCurrent(now, settings).Start;
        if (account.filled == default)
            (account.money, account.filled) = (terms.Value.atFirst, monday);
        else if (monday > account.filled)
        {
            var weeks = (monday - account.filled).Days / 7;
            (account.money, account.filled) = ((int)Math.Min(terms.Value.most, account.money + (long)weeks * terms.Value.weekly), monday);
        }
        return account;
    }
}
