namespace Vantor.UI;

/// <summary>
/// The popup that sells the won items that the player hasn't loaded on the car. The player gets a higher price by watching an ad or paying gems.
/// </summary>
public partial class HaulChoiceView : Component
{
    const string PROFIT = "profit";

    public AddressableScriptableReference<SettingsHaulScriptable> settingsHaul = new();
    public AddressableScriptableReference<RuntimeHaulScriptable> haulScriptable = new();
    public AddressableScriptableReference<RuntimePlayerHaulShopScriptable> playerHaulShop = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWallet = new();
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> playerInventory = new();

    public Text normalPercentage = null!, normalValue = null!, normalProfit = null!;
    public Text adPercentage = null!, adValue = null!, adProfit = null!;
    public Text hcPercentage = null!, hcValue = null!, hcProfit = null!;
    public CostButtonUI costButtonUI = null!;

    /// <summary>The card for a better price after an ad. It is hidden if there is no ad, or if the ad would add less money than one gem is worth.</summary>
    public SceneObject adOfferCard = null!;

    /// <summary>
    /// The card that offers more coins for the sold items if the player pays gems. It is hidden if the gems are worth more than the additional coins.
    /// </summary>
    public SceneObject gemOfferCard = null!;
    public TriggerAnimator animation = null!;

    /// <summary>The text that compares what the auction has cost with the value of the items on the car.</summary>
    public Text auctionCostText = null!;

    /// <summary>The pictures of the items that are being sold.</summary>
    public ItemPictureRow soldItemPictures = null!;

    /// <summary>True once the player has chosen a price, so that another tap doesn't sell the items again.</summary>
    bool hasChosen;

    HaulData Haul => haulScriptable.Value.Data;

    SettingsHaulData Settings => settingsHaul.Value.Data;

    static int CoinsPerGem => GameData.EconomySettings.GetCoinsPerGem(GameData.PlayerStatus.level);

    public void FillView()
    {
        hasChosen = false;

        // the player must take some items off the car first
        if (!HasStorageForLoad)
        {
            CancelHaulChoice();
            return;
        }

        soldItemPictures.ShowItems(Haul.GetItemsNotOnCar());
        ShowAuctionCost();
        FillCards();

        // lets the cards grow to their full size
        animation.DoTriggerAnimator();
    }

    /// <summary>Shows the three prices that the player can choose: the normal one, and higher ones for an ad and for gems.</summary>
    void FillCards()
    {
        var fullPrice = CalculateBaseValue();
        FillCard(normalProfit, normalPercentage, normalValue, fullPrice, Settings.normalProfit);
        FillCard(adProfit, adPercentage, adValue, fullPrice, Settings.adProfit);
        FillCard(hcProfit, hcPercentage, hcValue, fullPrice, Settings.hcProfit);
        ShowWorthwhileCards(fullPrice);

        var gemCost = new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.HC, price = Settings.hcPrice };
        costButtonUI.FillCheckCostButton(ChooseHc, textButton: "", gemCost);
    }

    /// <summary>Compares what the player has paid in the auction with the value of the items on the car.</summary>
    void ShowAuctionCost()
    {
        // the quiz costs nothing, because the player doesn't pay the guessed prices
        var paidCoins = 0;
        var auction = GameData.Gameplay;
        if (auction.selectedAuction.gameplayType != GameplayType.GUESS_THE_PRICE)
            paidCoins = auction.auctionUnitModels.Where(static unit => unit.IsOwnedByPlayer()).Sum(static unit => unit.GetPaidValue());

        var valueOnCar = Haul.GetItemsOnCar().Sum(static item => item.price);
        var text = StringTables.Get(TextTables.Haul, "choice_so_far");
        auctionCostText.Content = TextFormat.FillPlaceholders(text, FormatCoins(paidCoins), FormatCoins(valueOnCar));
    }

    /// <summary>Fills the card of one of the prices that the player can choose.</summary>
    /// <param name="fullPrice">The value of all sold items.</param>
    /// <param name="modifier">The bonus on the full price: 0 pays exactly the full price, -0.5 half of it.</param>
    void FillCard(Text profitText, Text percentageText, Text valueText, int fullPrice, float modifier)
    {
        var isBelowFullPrice = modifier < 0;
        profitText.Content = StringTables.Get(TextTables.Haul, PROFIT);
        percentageText.Content = HelperConvertAndFormat.FormatPercent(FormatModifier(modifier));
        percentageText.Tint = isBelowFullPrice ? Theme.Red : Theme.GreenEdge;
        valueText.Content = FormatCoins(GetValue(fullPrice, modifier));
    }

    /// <summary>Returns the percentage by which a price is above or below the full price, such as "+20" or "-50". The full price itself is "100".</summary>
    static string FormatModifier(float modifier)
    {
        if (modifier == 0)
            return "100";

        var percentage = (int)(modifier * 100);
        return modifier > 0 ? $"+{percentage}" : $"{percentage}";
    }

    /// <summary>Hides the cards whose higher price isn't worth the ad or the gems.</summary>
    void ShowWorthwhileCards(int fullPrice)
    {
        var normalPrice = GetValue(fullPrice, Settings.normalProfit);
        var coinsAddedByAd = GetValue(fullPrice, Settings.adProfit) - normalPrice;
        var coinsAddedByGems = GetValue(fullPrice, Settings.hcProfit) - normalPrice;

        // watching an ad counts as much as paying one gem
        var isAdWorthwhile = coinsAddedByAd >= CoinsPerGem;
        var areGemsWorthwhile = coinsAddedByGems >= Settings.hcPrice * CoinsPerGem;
        adOfferCard.SetActive(isAdWorthwhile && GameData.AdsState.CanWatchAd(AdLocationIds.HaulSale));
        gemOfferCard.SetActive(areGemsWorthwhile);
    }

    /// <summary>Returns an amount of coins with the coin's icon in front of it.</summary>
    static string FormatCoins(int coins) => $"<sprite=0>{HelperConvertAndFormat.FormatNumber(coins)}";

    /// <summary>True if the storage has enough empty slots for the items on the car.</summary>
    bool HasStorageForLoad => HaulChoiceIsValid();

    /// <summary>Checks whether the storage has enough empty slots for the items on the car.</summary>
    public bool HaulChoiceIsValid()
    {
        var emptySlots = Math.Max(0, playerInventory.Value.Data.GetEmptySpaces());
        return emptySlots >= GetAmountOfItensOnCar();
    }

    public int GetAmountOfItensOnCar() => Haul.GetItemsOnCar().Count;

    /// <summary>Returns the full price of the items that aren't on the car.</summary>
    public int CalculateBaseValue() => Haul.GetItemsNotOnCar().Sum(static item => item.price);

    public int GetValue(int baseValue, float profitModifier) => LeftoverItemSaleCalculator.GetSalePrice(baseValue, profitModifier);

    /// <summary>Returns the price of the items that aren't on the car, and adds it to the player's wallet without waiting for the server.</summary>
    public int GetValue(float profitModifier)
    {
        var coins = GetValue(CalculateBaseValue(), profitModifier);
        var reward = new RewardValueData { rewardType = EnumType.CURRENCY, rewardSubType = CurrencyType.SC, value = coins };
        Send(new TriggerRewardEvent(reward));
        playerWallet.Value.Data.Coins += coins;
        return coins;
    }

    /// <summary>Adds the price of the sold items to the player's wallet, and returns it.</summary>
    int ReceiveCoins(float profitModifier) => GetValue(profitModifier);

    public void ChooseNormal() => SellItems(Settings.normalProfit, CurrencyType.FREE);

    public void ChooseAd(OnShowAdEnd e) => SellItems(Settings.adProfit, CurrencyType.AD_WATCH);

    public void ChooseHc() => SellItems(Settings.hcProfit, CurrencyType.HC);

    /// <summary>Sells the items that aren't on the car, at the price that the player has chosen.</summary>
    /// <param name="paymentType">What the player has paid for a higher price: an ad, gems or nothing.</param>
    void SellItems(float profitModifier, CurrencyType paymentType)
    {
        if (hasChosen)
            return;

        // the player may have filled the storage meanwhile, for example by opening a mystery box
        if (!HasStorageForLoad)
        {
            CancelHaulChoice();
            return;
        }

        hasChosen = true;
        ClearChosenPrice(paymentType);
        StorePaymentForReport(paymentType);
        if (playerHaulShop.Value.Data.GetCarSelected() is { } car)
            FinishHaul(car, profitModifier, paymentType);
    }

    /// <summary>Removes the price from the card that the player has chosen, because the received coins appear in its place.</summary>
    void ClearChosenPrice(CurrencyType paymentType)
    {
        var (percentage, coins) = paymentType switch
        {
            CurrencyType.AD_WATCH => (adPercentage, adValue),
            CurrencyType.HC => (hcPercentage, hcValue),
            _ => (normalPercentage, normalValue),
        };

        // the lines keep their height, so that the button below them doesn't move
        const string emptyLine = "\u00A0";
        percentage.Content = coins.Content = emptyLine;
    }

    /// <summary>Stores how the player has paid for a higher price. The report of the auction tells this to the server.</summary>
    void StorePaymentForReport(CurrencyType paymentType)
    {
        Haul.boughtAd = paymentType == CurrencyType.AD_WATCH;
        Haul.boughtHc = paymentType == CurrencyType.HC;
    }

    /// <summary>Gives the player the coins for the sold items, and announces which items the car takes home.</summary>
    void FinishHaul(CarData car, float profitModifier, CurrencyType paymentType)
    {
        RuntimeItemData[] itemsOnCar = [.. Haul.GetItemsOnCar()];
        var receivedCoins = ReceiveCoins(profitModifier);
        Send(new OnHaulChoiceFinished(itemsOnCar, car, paymentType, receivedCoins));
    }

    /// <summary>Returns the player to the page on which items are put on the car.</summary>
    public void CancelHaulChoice() => StartRoutine(nameof(CancelHaulChoice), SendCancellation());

    static IEnumerator SendCancellation()
    {
        // first lets this page finish opening, because the choice can also be cancelled while it opens
        yield return WaitEndOfFrame.Instance;
        Send(new OnHaulChoiceCancel());
    }
}
