namespace Vantor.UI;

/// <summary>The page on which the player sets the price of a new deal, within the market's limits.</summary>
public abstract class GlobalMarketBaseSetNegotiation : GlobalMarketDealPage
{
    public Text textValueItem = null!, textNegotiationFinalValue = null!, textTaxValue = null!, timeNegotiation = null!;
    public Button addValueButton = null!, addLotValueButton = null!, reduceValueButton = null!, reduceLotValueButton = null!;
    public ButtonUI nextButton = null!;

    protected int minValue, maxValue, editValue, editLotValue;

    protected abstract TypeNegotiation DealType { get; }

    protected PercentageOfNegotiations DealSettings => MarketSettings.GetConfig(DealType)!;

    protected static NegotiationSaveData NewDeal => Market.SelectedDeal;

    protected static int ItemPrice => NewDeal.itemData!.price;

    protected static int PlayerCoins => GameData.Wallet.GetAmountCost(EnumType.CURRENCY, CurrencyType.SC);

    public static T Build<T>(SceneObject parent) where T : GlobalMarketBaseSetNegotiation, new() => Build<T>(parent, typeof(T).Name, static (view, column) =>
    {
        view.timeNegotiation = column.AddEmptyText(Theme.Label);
        var row = column.AddRow(spacing: Theme.SpacingXS, name: "value");
        (view.reduceLotValueButton, view.reduceValueButton) = (AddStepButton("– –", -1, true), AddStepButton("–", -1, false));
        var well = row.AddSunkenPanel(height: 56, name: "price");
        well.SetSize(grow: 1);
        view.textValueItem = well.AddEmptyText(Theme.Number with { Align = TextAlign.Centre });
        view.textValueItem.FillParent(4);
        (view.addValueButton, view.addLotValueButton) = (AddStepButton("+", 1, false), AddStepButton("+ +", 1, true));
        view.textTaxValue = column.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
        view.textNegotiationFinalValue = column.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        column.AddFlexibleSpace();
        view.nextButton = column.AddActionButton(ButtonStyle.Accent,
            new LocalizedText(TextTables.GlobalMarket, "next"), view.OnClickNextButton).PressOnEnterKey();

        Button AddStepButton(string sign, int direction, bool isLargeStep) =>
            row.AddButton(ButtonStyle.Navigation, sign,
                () => view.ChangeValue(direction * (isLargeStep ? view.editLotValue : view.editValue)), 58, 56, $"{sign} {isLargeStep}");
    }, static view => view.OnClickReturnButton());

    public void FillMenu()
    {
        ShowItem(NewDeal.itemData!, GetTextKey("set_{0}_title", DealType));
        SetValues();

        // suggests a price only if the deal has none, so that a price that the player has set stays when the player returns from the next page
        if (NewDeal.negotiationValue is null)
            SetNegotiationValueSaveData();
        timeNegotiation.Content = GetMarketText("stands_for",
            HelperConvertAndFormat.SecondsToTimeText((int)MathF.Ceiling(DealSettings.hourNegotiation * 3600)));
        UpdateTextValue();
        UpdateButtons();
    }

    protected virtual void SetValues()
    {
        (minValue, maxValue) = DealSettings.GetPriceRange(ItemPrice);
        (editValue, editLotValue) = (GetStep(MarketSettings.percentageEditValue), GetStep(MarketSettings.percentageEditLotValue));

        static int GetStep(float fraction) => Math.Max(1, (int)MathF.Floor(fraction * ItemPrice));
    }

    protected virtual void SetNegotiationValueSaveData() => SetValue(ItemPrice);

    protected void SetValue(int value) => Market.SetValue(Currencies.CreateCost(CurrencyType.SC, value), DealSettings.GetTax(value));

    public void ChangeValue(int delta)
    {
        SetValue(Math.Clamp(NewDeal.negotiationValue!.price + delta, minValue, maxValue));
        UpdateTextValue();
        UpdateButtons();
    }

    void UpdateTextValue()
    {
        textValueItem.Content = FormatCoins(NewDeal.negotiationValue!.price);
        textNegotiationFinalValue.Content = GetMarketText(GetTextKey("{0}_final_value_format", DealType), FormatCoins(NewDeal.GetValueWithTax()));
        textTaxValue.Content = GetMarketText("tax_value_format",
            HelperConvertAndFormat.FormatNumber(NewDeal.taxValue < 1 ? 0 : MathF.Abs(DealSettings.percentageTax * 100)));
    }

    protected virtual void UpdateButtons()
    {
        var value = NewDeal.negotiationValue!.price;
        addValueButton.IsInteractable = addLotValueButton.IsInteractable = value < maxValue;
        reduceValueButton.IsInteractable = reduceLotValueButton.IsInteractable = value > minValue;
    }

    void OnClickNextButton() => Send(new TriggerChangeSubPage(GlobalMarketPageNames.GetOwnDealPageName(DealType)));

    void OnClickReturnButton()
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
    protected override void OnEnabled() => whileEnabled.Add<OnWalletUpdated>(_ =>
    {
        if (!Market.IsCreating || NewDeal.negotiationValue is null)
            return;
        SetValues();
        UpdateButtons();
    });

    protected override void OnDisabled() => whileEnabled.RemoveAll();

    protected override void SetValues()
    {
        base.SetValues();
        maxValue = Math.Clamp(PlayerCoins, minValue, maxValue);
    }

    /// <summary>Suggests the item's usual price. If the player can't pay that much, suggests the highest price that the player can pay.</summary>
    protected override void SetNegotiationValueSaveData()
    {
        var affordable = PlayerCoins >= ItemPrice + DealSettings.GetTax(ItemPrice) ? ItemPrice : (int)(PlayerCoins / (1 + DealSettings.percentageTax));
        SetValue(Math.Clamp(affordable, minValue, maxValue));
    }

    protected override void UpdateButtons()
    {
        nextButton.SetInteractable(PlayerCoins >= NewDeal.GetValueWithTax());
        base.UpdateButtons();
    }
}
