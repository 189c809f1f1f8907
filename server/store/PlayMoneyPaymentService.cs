namespace Vantor.Server;

/// <summary>Handles payments with play money, which every player gets each week. To accept real money, replace this class with a payment service.</summary>
public sealed class PlayMoneyPaymentService(Settings settings)
{
    readonly Lazy<PlayMoneySettings> cardSettings = new(() => settings.ReadServerData<PlayMoneySettings>("practice-card"));

    public PaymentPricesResponse GetPricesAndOrders(Player player, DateTime now)
    {
        var account = AddWeeklyMoney(player, now);
        return new()
        {
            prices = [.. cardSettings.Value.prices.Select(price => new PaymentPrice
            {
                storeProductId = price.Key,
                value = price.Value,
                text = price.Value.ToString(CultureInfo.InvariantCulture),
                isTooDear = price.Value > account.money,
                left = price.Value <= account.money
                    ? new() { key = "practice_card_left", values = [account.money, account.money - price.Value] }
                    : CreateMissingMoneyText(price.Key, price.Value, account, now),
                until = FindAvailabilityEndTime(price.Key, now),
            })],
            orders = [.. account.orders.Where(static order => !order.isFetched)
                .Select(static order => new PaidOrder { receipt = order.receipt, storeProductId = order.storeProductId, gameProductId = order.gameProductId })],
            icon = "PRACTICE_CARD",
            account = CreateMoneyText(account.money < cardSettings.Value.most ? "practice_card_money" : "practice_card_full", account),
            notice = new() { key = "practice_card_notice" },
        };
    }

    LocalizedPaymentText CreateMoneyText(string key, PlayMoneyAccountRecord account) =>
        new() { key = key, values = [account.money, Math.Min(cardSettings.Value.weekly, cardSettings.Value.most - account.money)] };

    /// <summary>Returns a text for a player who doesn't have enough play money. Players get more play money every Monday, so the text says how many Mondays the
    /// player must wait, or that the sale ends earlier.</summary>
    LocalizedPaymentText CreateMissingMoneyText(string storeProductId, int price, PlayMoneyAccountRecord account, DateTime now)
    {
        var weekly = cardSettings.Value.weekly;
        var mondays = (price - account.money + weekly - 1) / weekly;
        var key = FindAvailabilityEndTime(storeProductId, now) <= account.filled.AddDays(7 * mondays) ? "practice_card_too_late"
            : mondays == 1 ? "practice_card_next_monday" : "practice_card_mondays";
        return new() { key = key, values = [account.money, mondays, weekly] };
    }

    DateTime? FindAvailabilityEndTime(string storeProductId, DateTime now) =>
        settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByStoreProductID(storeProductId) is { } product
            ? PurchaseHandler.FindHandler(product, settings)?.GetAvailabilityEndTime(settings, now) : null;

    /// <summary>Takes the price and creates the order. If this isn't possible, the response says why.</summary>
    public PaymentResponse PayForProduct(Player player, ProductData product, DateTime now)
    {
        var account = AddWeeklyMoney(player, now);
        if (!cardSettings.Value.prices.TryGetValue(product.pricing.storeProductId ?? "", out var price))
            return new() { problem = PaymentProblem.NOT_FOR_SALE };
        if (price > account.money)
            return new() { problem = PaymentProblem.TOO_LITTLE_MONEY };

        account.money -= price;
        var order = new Order
        {
            receipt = $"{player.Id}-{NewPlayerFactory.CreateRandomObjectId()}",
            storeProductId = product.pricing.storeProductId!,
            gameProductId = product.gameProductId,
            product = product,
            paid = now,
        };
        account.orders.Add(order);
        return new() { order = new() { receipt = order.receipt, storeProductId = order.storeProductId, gameProductId = order.gameProductId } };
    }

    /// <summary>Returns the player's order with this receipt; null if the receipt is forged or belongs to another player.</summary>
    public static Order? FindOrder(Player player, string receipt) => player.Get<PlayMoneyAccountRecord>().orders.Find(order => order.receipt == receipt);

    /// <summary>Returns whether the player has paid for the product, but not received it yet.</summary>
    public static bool HasUndeliveredOrder(Player player, ProductData product) =>
        player.Get<PlayMoneyAccountRecord>().orders.Exists(order => !order.isFetched && order.gameProductId == product.gameProductId);

    /// <summary>Adds the play money for all Mondays that have passed since the last call.</summary>
    PlayMoneyAccountRecord AddWeeklyMoney(Player player, DateTime now)
    {
        var account = player.Get<PlayMoneyAccountRecord>();
        // players get the money at the daily reset on Monday, because it is then Monday in nearly all time zones; the league week starts at the same time
        var monday = LeagueWeek.GetCurrent(now, settings).Start;
        if (account.filled == default)
        {
            account.money = cardSettings.Value.atFirst;
            account.filled = monday;
        }
        else if (monday > account.filled)
        {
            var weeks = (monday - account.filled).Days / 7;
            account.money = (int)Math.Min(cardSettings.Value.most, account.money + (long)weeks * cardSettings.Value.weekly);
            account.filled = monday;
        }

        return account;
    }

    /// <summary>The amounts of play money that players get, and the prices of products.</summary>
    public sealed class PlayMoneySettings
    {
        public int atFirst, weekly, most;

        /// <summary>The prices, by the product's id in the payment service.</summary>
        public Dictionary<string, int> prices = [];
    }

    [PlayerRecord("PracticeCard")]
    public sealed class PlayMoneyAccountRecord
    {
        public int money;

        /// <summary>The Monday on which the player last received the weekly play money.</summary>
        public DateTime filled;

        [StoredInSeparateRows(nameof(PaidOrder.receipt))]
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
}
