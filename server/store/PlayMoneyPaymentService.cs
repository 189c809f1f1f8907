namespace Vantor.Server;

/// <summary>Handles payments with play money, which every player gets each week. To accept real money, replace this class with a payment service.</summary>
public sealed class PlayMoneyPaymentService(Settings settings)
{
    readonly Lazy<PlayMoneySettings> cardSettings = new(() => settings.ReadServerData<PlayMoneySettings>("practice-card"));

    /// <summary>Returns the prices of all products, the player's balance, and the orders that the player has paid for but not received yet.</summary>
    public PaymentPricesResponse GetPricesAndOrders(Player player, DateTime now)
    {
        var account = AddWeeklyMoney(player, now);
        return new()
        {
            prices = [.. cardSettings.Value.prices.Select(price => CreatePrice(price.Key, price.Value, account, now))],
            orders = [.. account.orders.Where(static order => !order.isFetched).Select(CreatePaidOrder)],
            icon = "PRACTICE_CARD",
            account = CreateBalanceText(account.money),
            notice = new() { key = "practice_card_notice" },
        };
    }

    PaymentPrice CreatePrice(string storeProductId, int price, PlayMoneyAccountRecord account, DateTime now)
    {
        var isTooDear = price > account.money;
        return new()
        {
            storeProductId = storeProductId,
            value = price,
            text = price.ToString(CultureInfo.InvariantCulture),
            isTooDear = isTooDear,
            left = isTooDear ? CreateMissingMoneyText(storeProductId, price, account, now) : CreateRemainingMoneyText(price, account),
            until = FindSaleEndTime(storeProductId, now),
        };
    }

    /// <summary>Returns the data of an order that the client needs. The order itself contains more, such as the product.</summary>
    static PaidOrder CreatePaidOrder(Order order) =>
        new() { receipt = order.receipt, storeProductId = order.storeProductId, gameProductId = order.gameProductId };

    /// <summary>Returns a text that says how much play money the player has, and how much will be added on Monday.</summary>
    LocalizedPaymentText CreateBalanceText(int money)
    {
        var isFull = money >= cardSettings.Value.most;
        var nextAddition = Math.Min(cardSettings.Value.weekly, cardSettings.Value.most - money);
        return new() { key = isFull ? "practice_card_full" : "practice_card_money", values = [money, nextAddition] };
    }

    /// <summary>Returns a text that says how much play money the player has now, and after paying this price.</summary>
    static LocalizedPaymentText CreateRemainingMoneyText(int price, PlayMoneyAccountRecord account) =>
        new() { key = "practice_card_left", values = [account.money, account.money - price] };

    /// <summary>Returns a text for a player who doesn't have enough play money. Players get more play money every Monday, so the text says how many Mondays the
    /// player must wait, or that the sale ends earlier.</summary>
    LocalizedPaymentText CreateMissingMoneyText(string storeProductId, int price, PlayMoneyAccountRecord account, DateTime now)
    {
        var weeklyMoney = cardSettings.Value.weekly;
        var missingMoney = price - account.money;
        var mondaysToWait = (missingMoney + weeklyMoney - 1) / weeklyMoney; // rounded up
        var firstAffordableDay = account.filled.AddDays(7 * mondaysToWait);
        var isSaleOverByThen = FindSaleEndTime(storeProductId, now) <= firstAffordableDay;

        string key;
        if (isSaleOverByThen)
            key = "practice_card_too_late";
        else if (mondaysToWait == 1)
            key = "practice_card_next_monday";
        else
            key = "practice_card_mondays";
        return new() { key = key, values = [account.money, mondaysToWait, weeklyMoney] };
    }

    /// <summary>Returns the time at which the sale of the product ends; null if it isn't known.</summary>
    DateTime? FindSaleEndTime(string storeProductId, DateTime now)
    {
        var product = settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByStoreProductID(storeProductId);
        if (product is null)
            return null;
        return PurchaseHandler.FindHandler(product, settings)?.GetAvailabilityEndTime(settings, now);
    }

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
        return new() { order = CreatePaidOrder(order) };
    }

    /// <summary>Returns the player's order with this receipt; null if the receipt is forged or belongs to another player.</summary>
    public static Order? FindOrder(Player player, string receipt) => player.Get<PlayMoneyAccountRecord>().orders.Find(order => order.receipt == receipt);

    /// <summary>Returns whether the player has paid for the product, but not received it yet.</summary>
    public static bool HasUndeliveredOrder(Player player, ProductData product) =>
        player.Get<PlayMoneyAccountRecord>().orders.Exists(order => !order.isFetched && order.gameProductId == product.gameProductId);

    /// <summary>Adds the play money for all Mondays that have passed since the last call, and returns the player's account. A new account gets its first
    /// money.</summary>
    PlayMoneyAccountRecord AddWeeklyMoney(Player player, DateTime now)
    {
        // players get the money every Monday, at the time when a league week starts
        var account = player.Get<PlayMoneyAccountRecord>();
        var monday = LeagueWeek.GetCurrent(now, settings).Start;
        var isNewAccount = account.filled == default;
        if (isNewAccount)
        {
            account.money = cardSettings.Value.atFirst;
            account.filled = monday;
        }
        else if (monday > account.filled)
        {
            var weeks = (monday - account.filled).Days / 7;
            var uncappedMoney = account.money + (long)weeks * cardSettings.Value.weekly;
            account.money = (int)Math.Min(cardSettings.Value.most, uncappedMoney);
            account.filled = monday;
        }

        return account;
    }

    /// <summary>The amounts of play money that players get, and the prices of products.</summary>
    public sealed class PlayMoneySettings
    {
        /// <summary>The play money that a new player has.</summary>
        public int atFirst;

        /// <summary>The play money that is added every Monday.</summary>
        public int weekly;

        /// <summary>The limit up to which play money is added.</summary>
        public int most;

        /// <summary>The prices, by the product's id in the payment service.</summary>
        public Dictionary<string, int> prices = [];
    }

    /// <summary>The player's play money, and everything that the player has bought with it.</summary>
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

        /// <summary>True if the player has received the product.</summary>
        public bool isFetched;
    }
}
