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

    static int CoinsPerGem =>
        GameData.EconomySettings.GetCoinsPerGem(GameData.PlayerStatus.level);

    public void FillView()
    {
        hasChosen = false;
        if (!HaulChoiceIsValid())
        {
            CancelHaulChoice();
            return;
        }

        var value = CalculateBaseValue();
        soldItemPictures.ShowItems(Haul.GetItemsNotOnCar());
        var auction = GameData.Gameplay;

        // the quiz costs nothing, because the player doesn't pay the guessed prices
        var paidCoins = auction.selectedAuction.gameplayType == GameplayType.GUESS_THE_PRICE ? 0
            : auction.auctionUnitModels.Where(static unit => unit.IsOwnedByPlayer()).Sum(static unit => unit.GetPaidValue());
        auctionCostText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Haul, "choice_so_far"), Coins(paidCoins),
            Coins(Haul.GetItemsOnCar().Sum(static item => item.price)));
        foreach (var (profitText, percentageText, valueText, modifier) in (ReadOnlySpan<(Text, Text, Text, float)>)
        [
            (normalProfit, normalPercentage, normalValue, Settings.normalProfit),
            (adProfit, adPercentage, adValue, Settings.adProfit),
            (hcProfit, hcPercentage, hcValue, Settings.hcProfit),
        ])
        {
            profitText.Content = StringTables.Get(TextTables.Haul, PROFIT);
            // a modifier of 0 is shown as 100 percent, because the items are sold at their full price
            percentageText.Content = HelperConvertAndFormat.FormatPercent(modifier == 0 ? "100" : $"{(modifier > 0 ? "+" : "")}{(int)(modifier * 100)}");
            percentageText.Tint = modifier >= 0 ? Theme.GreenEdge : Theme.Red;
            valueText.Content = Coins(GetValue(value, modifier));
        }
        adOfferCard.SetActive(GetValue(value, Settings.adProfit) - GetValue(value, Settings.normalProfit) >= CoinsPerGem
            && GameData.AdsState.CanWatchAd(AdLocationIds.HaulSale));
        gemOfferCard.SetActive(GetValue(value, Settings.hcProfit) - GetValue(value, Settings.normalProfit) >= Settings.hcPrice * CoinsPerGem);
        costButtonUI.FillCheckCostButton(ChooseHc, "",
            new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.HC, price = Settings.hcPrice });
        animation.DoTriggerAnimator();

        static string Coins(int sum) => $"<sprite=0>{HelperConvertAndFormat.FormatNumber(sum)}";
    }

    public bool HaulChoiceIsValid() => Math.Max(0, playerInventory.Value.Data.GetEmptySpaces()) >= GetAmountOfItensOnCar();

    public int GetAmountOfItensOnCar() => Haul.GetItemsOnCar().Count;

    public int CalculateBaseValue() => Haul.GetItemsNotOnCar().Sum(static item => item.price);

    public int GetValue(int baseValue, float profitModifier) => LeftoverItemSaleCalculator.GetSalePrice(baseValue, profitModifier);

    /// <summary>Returns the price of the items that aren't on the car, and adds it to the player's wallet without waiting for the server.</summary>
    public int GetValue(float profitModifier)
    {
        var coins = GetValue(CalculateBaseValue(), profitModifier);
        Send(new TriggerRewardEvent(new RewardValueData { rewardType = EnumType.CURRENCY, rewardSubType = CurrencyType.SC, value = coins }));
        playerWallet.Value.Data.Coins += coins;
        return coins;
    }

    public void ChooseNormal() => SellItems(Settings.normalProfit, CurrencyType.FREE);

    public void ChooseAd(OnShowAdEnd e) => SellItems(Settings.adProfit, CurrencyType.AD_WATCH);

    public void ChooseHc() => SellItems(Settings.hcProfit, CurrencyType.HC);

    void SellItems(float profitModifier, CurrencyType paymentType)
    {
        if (hasChosen)
            return;

        // returns to the page with the car if its load no longer fits into the storage, for example because a mystery box has filled the storage
        if (!HaulChoiceIsValid())
        {
            CancelHaulChoice();
            return;
        }

        hasChosen = true;
        Haul.boughtAd = paymentType == CurrencyType.AD_WATCH;
        Haul.boughtHc = paymentType == CurrencyType.HC;
        if (playerHaulShop.Value.Data.GetCarSelected() is { } car)
            Send(new OnHaulChoiceFinished([.. Haul.GetItemsOnCar()], car, paymentType, GetValue(profitModifier)));
    }

    /// <summary>Returns the player to the page on which items are put on the car.</summary>
    public void CancelHaulChoice()
    {
        StartRoutine(nameof(CancelHaulChoice), Cancel());

        static IEnumerator Cancel()
        {
            yield return WaitEndOfFrame.Instance;
            Send(new OnHaulChoiceCancel());
        }
    }
}
