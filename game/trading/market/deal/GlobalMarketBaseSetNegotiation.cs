namespace Vantor.UI;

/// <summary>The page on which the player sets the price of a new deal, within the market's limits.</summary>
public abstract class GlobalMarketBaseSetNegotiation : GlobalMarketDealPage
{
    const float StepButtonHeight = 56;

    public Text textValueItem = null!, textNegotiationFinalValue = null!, textTaxValue = null!, timeNegotiation = null!;
    public Button addValueButton = null!, addLotValueButton = null!, reduceValueButton = null!, reduceLotValueButton = null!;
    public ButtonUI nextButton = null!;

    /// <summary>The limits of the price.</summary>
    protected int minValue, maxValue;

    /// <summary>By how much the buttons for small steps and those for large steps ("lot") change the price.</summary>
    protected int editValue, editLotValue;

    protected abstract TypeNegotiation DealType { get; }

    protected PercentageOfNegotiations DealSettings => MarketSettings.GetConfig(DealType)!;

    protected static NegotiationSaveData NewDeal => Market.SelectedOwnDeal;

    protected static int ItemPrice => NewDeal.itemData!.price;

    protected static int PlayerCoins => GameData.Wallet.GetAmountCost(EnumType.CURRENCY, CurrencyType.SC);

    public static T Build<T>(SceneObject parent) where T : GlobalMarketBaseSetNegotiation, new() => Build<T>(parent, name: typeof(T).Name);

    protected override void BuildContent(SceneObject column)
    {
        timeNegotiation = column.AddEmptyText(Theme.Label);
        BuildPriceRow(column.AddRow(spacing: Theme.SpacingXS, name: "value"));
        textTaxValue = column.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        textNegotiationFinalValue = column.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });

        column.AddFlexibleSpace();
        nextButton = column.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.GlobalMarket, "next"), OnClickNextButton).PressOnEnterKey();
    }

    /// <summary>Builds the price, with two buttons on each side. The outer ones change it by a large step ("lot"), the inner ones by a small step.</summary>
    void BuildPriceRow(SceneObject row)
    {
        reduceLotValueButton = AddStepButton(row, "– –", () => ChangeValue(-editLotValue));
        reduceValueButton = AddStepButton(row, "–", () => ChangeValue(-editValue));

        var pricePanel = row.AddSunkenPanel(height: StepButtonHeight, name: "price");
        pricePanel.SetSize(grow: 1);
        textValueItem = pricePanel.AddEmptyText(Theme.Number with { Align = TextAlign.Centre });
        textValueItem.FillParent(4);

        addValueButton = AddStepButton(row, "+", () => ChangeValue(editValue));
        addLotValueButton = AddStepButton(row, "+ +", () => ChangeValue(editLotValue));
    }

    static Button AddStepButton(SceneObject row, string sign, Action changeValue) =>
        row.AddButton(ButtonStyle.Navigation, sign, changeValue, width: 58, StepButtonHeight);

    public void FillMenu()
    {
        ShowItem(NewDeal.itemData!, titleKey: InsertDealType("set_{0}_title", DealType));
        UpdatePriceLimits();
        SuggestPriceIfMissing();

        timeNegotiation.Content = GetTimeOnMarketText(DealType);
        ShowPriceAndTax();
        UpdateButtons();
    }

    /// <summary>Sets the limits of the price and the steps by which it changes.</summary>
    protected void UpdatePriceLimits() => SetValues();

    /// <summary>Suggests a price for a new deal. If the player has already set one and returns from the next page, this price stays.</summary>
    void SuggestPriceIfMissing()
    {
        if (NewDeal.negotiationValue is null)
            SetNegotiationValueSaveData();
    }

    /// <summary>Sets the limits of the price and the steps by which it changes. Both depend on the item's usual price.</summary>
    protected virtual void SetValues()
    {
        (minValue, maxValue) = DealSettings.GetPriceRange(ItemPrice);
        editValue = GetStep(MarketSettings.percentageEditValue);
        editLotValue = GetStep(MarketSettings.percentageEditLotValue);

        static int GetStep(float fraction) => Math.Max(1, (int)MathF.Floor(fraction * ItemPrice));
    }

    /// <summary>Suggests the item's usual price.</summary>
    protected virtual void SetNegotiationValueSaveData() => SetValue(ItemPrice);

    /// <summary>Sets the price of the new deal and the tax for it.</summary>
    protected void SetValue(int value) => Market.SetValue(Currencies.CreateCost(CurrencyType.SC, value), DealSettings.GetTax(value));

    public void ChangeValue(int delta)
    {
        SetValue(Math.Clamp(NewDeal.negotiationValue!.price + delta, minValue, maxValue));
        UpdateTextValue();
        UpdateButtons();
    }

    void UpdateTextValue() => ShowPriceAndTax();

    /// <summary>Shows the price, the tax, and how much the player receives or pays after the tax.</summary>
    void ShowPriceAndTax()
    {
        textValueItem.Content = FormatCoins(NewDeal.negotiationValue!.price);

        var finalPrice = FormatCoins(NewDeal.GetValueWithTax());
        textNegotiationFinalValue.Content = GetMarketText(InsertDealType("{0}_final_value_format", DealType), finalPrice);

        // the tax is rounded down to whole coins, so very low prices are free of tax
        var isTaxFree = NewDeal.taxValue < 1;
        var taxPercentage = isTaxFree ? 0 : MathF.Abs(DealSettings.percentageTax * 100);
        textTaxValue.Content = GetMarketText("tax_value_format", HelperConvertAndFormat.FormatNumber(taxPercentage));
    }

    protected virtual void UpdateButtons()
    {
        var value = NewDeal.negotiationValue!.price;
        addValueButton.IsInteractable = addLotValueButton.IsInteractable = value < maxValue;
        reduceValueButton.IsInteractable = reduceLotValueButton.IsInteractable = value > minValue;
    }

    void OnClickNextButton() => Send(new TriggerChangeSubPage(GlobalMarketPageNames.GetOwnDealPageName(DealType)));

    protected override void OnClickReturnButton()
    {
        Market.ResetCreatedNegotiation();
        Send(new TriggerChangeSubPage(GlobalMarketPageNames.GetNewDealItemListPageName(DealType)));
    }
}

public sealed class GlobalMarketSetOffer : GlobalMarketBaseSetNegotiation
{
    protected override TypeNegotiation DealType => TypeNegotiation.OFFER;
}

/// <summary>
/// The page on which the player sets the price of a requested item. The player pays price and tax in advance, so the wallet limits the price.
/// </summary>
public sealed class GlobalMarketSetRequisition : GlobalMarketBaseSetNegotiation
{
    readonly Listeners whileEnabled = new();

    protected override TypeNegotiation DealType => TypeNegotiation.REQUISITION;

    /// <summary>
    /// Each time the player's money changes while this page is open, updates the highest price that the player can offer for the requested item.
    /// </summary>
    protected override void OnEnabled() => whileEnabled.Add<OnWalletUpdated>(_ => UpdateHighestPrice());

    protected override void OnDisabled() => whileEnabled.RemoveAll();

    void UpdateHighestPrice()
    {
        if (!Market.IsCreating || NewDeal.negotiationValue is null)
            return;

        UpdatePriceLimits();
        UpdateButtons();
    }

    protected override void SetValues()
    {
        base.SetValues();
        maxValue = Math.Clamp(PlayerCoins, minValue, maxValue);
    }

    /// <summary>Suggests the item's usual price. If the player can't pay that much, suggests the highest price that the player can pay.</summary>
    protected override void SetNegotiationValueSaveData()
    {
        var canPayUsualPrice = PlayerCoins >= ItemPrice + DealSettings.GetTax(ItemPrice);

        // the player's coins must be enough for the price and the tax
        var suggestedPrice = canPayUsualPrice ? ItemPrice : (int)(PlayerCoins / (1 + DealSettings.percentageTax));
        SetValue(Math.Clamp(suggestedPrice, minValue, maxValue));
    }

    protected override void UpdateButtons()
    {
        nextButton.SetInteractable(PlayerCoins >= NewDeal.GetValueWithTax());
        base.UpdateButtons();
    }
}
