namespace Vantor.UI;

/// <summary>The page on which the player sets the price of a new deal, within the market's limits.</summary>
public abstract class GlobalMarketBaseSetNegotiation : GlobalMarketDealPage
{
    public Text textValueItem = null!, textNegotiationFinalValue = null!, textTaxValue = null!, timeNegotiation = null!;
    public Button addValueButton = null!, addLotValueButton = null!, reduceValueButton = null!, reduceLotValueButton = null!;
    public ButtonUI nextButton = null!;

    protected int minValue, maxValue, editValue, editLotValue;

    protected abstract TypeNegotiation Type { get; }

    protected PercentageOfNegotiations Config => Rules.GetConfig(Type)!;

    protected static NegotiationSaveData Deal => Market.Deal;

    protected static int Price => Deal.itemData!.price;

    protected static int PlayerCoins => DataContainers.Get<RuntimePlayerWalletScriptable>().Data.GetAmountCost(EnumType.CURRENCY, CurrencyType.SC);

    public static T Build<T>(SceneObject parent) where T : GlobalMarketBaseSetNegotiation, new() => Build<T>(parent, typeof(T).Name, static (view, column) =>
    {
        view.timeNegotiation = column.Text("", Theme.Label);
        var row = column.Row(null, Theme.SpacingXS, name: "value");
        (view.reduceLotValueButton, view.reduceValueButton) = (AddStepButton("– –", -1, true), AddStepButton("–", -1, false));
        var well = row.SunkenPanel(height: 56, name: "price");
        well.SetSize(grow: 1);
        view.textValueItem = well.Text("", Theme.Number with { Align = TextAlign.Centre });
        view.textValueItem.Object.FillParent(4);
        (view.addValueButton, view.addLotValueButton) = (AddStepButton("+", 1, false), AddStepButton("+ +", 1, true));
        view.textTaxValue = column.Text("", Theme.Label with { Align = TextAlign.Centre });
        view.textNegotiationFinalValue = column.Text("", Theme.Heading with { Align = TextAlign.Centre });
        column.FlexibleSpace();
        view.nextButton = column.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.GlobalMarket, "next"), view.OnClickNextButton).PressOnEnter();

        Button AddStepButton(string sign, int direction, bool isLargeStep) =>
            row.Button(ButtonStyle.See, sign,
                () => view.ChangeValue(direction * (isLargeStep ? view.editLotValue : view.editValue)), 58, 56, $"{sign} {isLargeStep}");
    }, static view => view.OnClickReturnButton());

    public void FillMenu()
    {
        ShowItem(Deal.itemData!, GetTextKey("set_{0}_title", Type));
        SetValues();
        // suggests a price only if there is none yet, so that the player's own price stays when the player returns from the next page
        if (Deal.negotiationValue is null)
            SetNegotiationValueSaveData();
        timeNegotiation.Content = GetText("stands_for", HelperConvertAndFormat.SecondsToTimeText((int)MathF.Ceiling(Config.hourNegotiation * 3600)));
        UpdateTextValue();
        UpdateButtons();
    }

    protected virtual void SetValues()
    {
        (minValue, maxValue) = Config.GetRange(Price);
        (editValue, editLotValue) = (GetStep(Rules.percentageEditValue), GetStep(Rules.percentageEditLotValue));

        static int GetStep(float fraction) => Math.Max(1, (int)MathF.Floor(fraction * Price));
    }

    protected virtual void SetNegotiationValueSaveData() => SetValue(Price);

    protected void SetValue(int value) => Market.SetValue(Currencies.CreateCost(CurrencyType.SC, value), Config.GetTax(value));

    public void ChangeValue(int delta)
    {
        SetValue(Math.Clamp(Deal.negotiationValue!.price + delta, minValue, maxValue));
        UpdateTextValue();
        UpdateButtons();
    }

    void UpdateTextValue()
    {
        textValueItem.Content = FormatCoins(Deal.negotiationValue!.price);
        textNegotiationFinalValue.Content = GetText(GetTextKey("{0}_final_value_format", Type), FormatCoins(Deal.GetValueWithTax()));
        textTaxValue.Content = GetText("tax_value_format", HelperConvertAndFormat.FormatNumber(Deal.taxValue < 1 ? 0 : MathF.Abs(Config.percentageTax * 100)));
    }

    protected virtual void UpdateButtons()
    {
        var value = Deal.negotiationValue!.price;
        addValueButton.Interactable = addLotValueButton.Interactable = value < maxValue;
        reduceValueButton.Interactable = reduceLotValueButton.Interactable = value > minValue;
    }

    void OnClickNextButton() => Send(new TriggerChangeSubPage(GlobalMarketPageNames.OwnDeal(Type)));

    void OnClickReturnButton()
    {
        Market.ResetCreatedNegotiation();
        Send(new TriggerChangeSubPage(GlobalMarketPageNames.ItemList(Type)));
    }
}

public sealed class GlobalMarketSetOffer : GlobalMarketBaseSetNegotiation
{
    protected override TypeNegotiation Type => TypeNegotiation.OFFER;
}

/// <summary>
/// The page on which the player sets the price of a requested item. The player pays price and tax in advance, so the wallet limits the price.
/// </summary>
public sealed class GlobalMarketSetRequisition : GlobalMarketBaseSetNegotiation
{
    readonly Listeners whileEnabled = new();

    protected override TypeNegotiation Type => TypeNegotiation.REQUISITION;

    /// <summary>While this page is open, updates the highest price each time the wallet changes, for example after a purchase in the store.</summary>
    protected override void OnEnabled() => whileEnabled.Add<OnWalletUpdated>(_ =>
    {
        if (!Market.IsCreating || Deal.negotiationValue is null)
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

    /// <summary>Suggests the item's usual price, or the highest price that the player can pay.</summary>
    protected override void SetNegotiationValueSaveData()
    {
        var affordable = PlayerCoins >= Price + Config.GetTax(Price) ? Price : (int)(PlayerCoins / (1 + Config.percentageTax));
        SetValue(Math.Clamp(affordable, minValue, maxValue));
    }

    protected override void UpdateButtons()
    {
        nextButton.SetInteractable(PlayerCoins >= Deal.GetValueWithTax());
        base.UpdateButtons();
    }
}
