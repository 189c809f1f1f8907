namespace Vantor.UI;

/// <summary>A button with a price. It follows the player's purse, and leads to the store when he can't pay.
/// It never takes the money itself: that is its owner's action.</summary>
public class CostButtonUI : Component
{
    const string FREE_LOCALIZATION = "free";

    /// <summary>Nobody buys the last seconds of a wait.</summary>
    internal const float LastSeconds = 3;

    public AddressableScriptableReference<SettingsEconomyConfigScriptable> economyConfig = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWallet = new();
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> playerStatus = new();
    public ButtonUI buttonUI = null!;

    public Colour canBuyColor = Colour.White;
    public Colour disableColor = Colour.White;

    /// <summary>A price in this currency gives the button a face and colour of its own.</summary>
    public CurrencyType currencySpecial = CurrencyType.HC;
    public Style style = Style.Buy, currencySpecialStyle = Style.Gems;
    public Colour currencySpecialColor = Colour.White;
    public bool freeUsesSpecialColor;
    public Colour freeCostColor = Colour.FromHex("FFEB04");

    /// <summary>Looks again in each frame; else when it is filled and when the purse changes.</summary>
    public bool updateStatus;
    public bool resetOnDisable;

    // where the store leads back to
    bool sendToStore = true, closeReturnSource, enterBuildingDirectly;
    string sourcePage = "", sourcePopupPage = "";
    Action? onReturnToSource;
    Component? lastSelectedBuilding;

    /// <summary>Whether there is anything to buy, and room for it. If not, the player hears so from the button's owner, whatever he can pay, and isn't led to the store.</summary>
    public Func<bool>? CanBuy { get; set; }

    readonly Listeners whileEnabled = new();
    Action? actionButton, payOnce, goToStore;
    RequirementData[]? requirementsData;
    DateTime? endDateTime;
    bool disabled, isFree, useSpaceFix;
    bool isPayable = true, isSpecial;

    /// <summary>What is sold now: with another label, end or currency it is another deal, which nobody makes by a tap that was meant for what stood there before.</summary>
    (string? Label, DateTime? End, CurrencyType Money) deal;

    public CostData[]? costsData { get; private set; }

    PlayerWalletData Wallet => playerWallet.Value.Data;

    public void FillCheckCostButton(Action? actionButton, string? textButton, CostData? costData) =>
        FillCheckCostsButton(actionButton, textButton, costData is null ? [] : [costData]);

    public void FillCheckCostButton(Action? actionButton, string? textButton, CostDataWithString? costData) =>
        FillCheckCostButton(actionButton, textButton, costData is null ? null : new CostData(costData));

    public void FillCheckCostsButton(Action? actionButton, string? textButton, IReadOnlyList<CostData>? costs, bool useSpaceFix = false) =>
        FillCheckCostsAndRequirementsButton(actionButton, textButton, costs, null, useSpaceFix);

    public void FillCheckCostsAndRequirementsButton(
        Action? actionButton, string? textButton, IReadOnlyList<CostData>? costs, RequirementData[]? requirements, bool useSpaceFix = false)
    {
        ResetButton();
        (requirementsData, this.useSpaceFix) = (requirements, useSpaceFix);
        SetCosts(actionButton, textButton, costs);
    }

    /// <summary>Sells the rest of a wait: the price follows the time that is left.</summary>
    public void FillCheckTimeHcCostButton(Action? actionButton, string? textButton, DateTime? dateTime)
    {
        ResetButton();
        endDateTime = dateTime;
        SetCosts(actionButton, textButton, economyConfig.Value.Data.GetMinutesCostData(dateTime, GameTimeController.GetServerCurrentTime()) is { } cost ? [cost] : []);
    }

    public void FillCheckRequirementButton(Action? actionButton, string? textButton, RequirementData requirement) =>
        FillCheckRequirementsButton(actionButton, textButton, [requirement]);

    /// <summary>Asks for no price; the value text stays as it is.</summary>
    public void FillCheckRequirementsButton(Action? actionButton, string? textButton, RequirementData[] requirements)
    {
        ResetButton();
        (requirementsData, costsData, this.actionButton) = (requirements, [], actionButton);
        buttonUI.FillButton(actionButton, textButton);
        ShowCurrency(null, null);
        UpdateButtonState();
    }

    void SetCosts(Action? action, string? textButton, IReadOnlyList<CostData>? costs)
    {
        actionButton = action;
        costsData = [.. (costs ?? []).Select(static cost => cost.Clone())];
        buttonUI.FillButton(action, textButton);
        ShowCosts();
        ShowCurrency(textButton, endDateTime);
        UpdateButtonState();
    }

    void ShowCurrency(string? label, DateTime? end)
    {
        var wasSpecial = isSpecial;
        isSpecial = PlayerWalletData.CheckHasCost(costsData!, currencySpecial);
        if (isSpecial != wasSpecial)
            buttonUI.button.Wear(isSpecial ? currencySpecialStyle : style);
        var next = (label, end, isSpecial ? currencySpecial : PlayerWalletData.CheckHasCost(costsData!, CurrencyType.SC) ? CurrencyType.SC : CurrencyType.NONE);
        if (next != deal)
            Arrive(next.Item3);
        deal = next;
    }

    void Arrive(CurrencyType money)
    {
        if (money != CurrencyType.NONE)
            buttonUI.newcomer?.Arrive();
    }

    /// <summary>On a button that refuses, the player sees what he lacks.</summary>
    void ShowCosts()
    {
        isPayable = Wallet.CheckCosts(costsData);
        buttonUI.SetValueText(PlayerWalletData.GetCostsText(costsData, useSpaceFix, sendToStore ? null : Wallet));
    }

    /// <summary>Replaces the prices without looking at the wallet again.</summary>
    public void SetCheckCost(CostData[] costs)
    {
        costsData = costs;
        ShowCosts();
        ShowCurrency(deal.Label, deal.End);
    }

    /// <summary>Gives the next use away.</summary>
    public void SetIsFreeButton(bool isFree = true)
    {
        this.isFree = isFree;
        UpdateButtonState();
    }

    public void UpdateEndTime(DateTime? dateTime) => endDateTime = dateTime;

    /// <summary>Refuses whatever the wallet says; taken back, the button waits until it is filled again.</summary>
    public void DisableButton(bool disable)
    {
        disabled = disable;
        if (disable)
            SetDisabled();
    }

    public void SetDisabled()
    {
        buttonUI.SetColor(disableColor);
        buttonUI.SetInteractable(false);
    }

    /// <summary>Names the way back from the store, to which a price leads that the player can't pay.</summary>
    public void SetSourcePage(bool canGoToStore, string sourcePage, string sourcePopupPage = "", bool closeReturnSource = false,
        Component? lastSelectedBuilding = null, bool enterBuildingDirectly = false, Action? onReturnToSource = null)
    {
        (sendToStore, this.sourcePage, this.sourcePopupPage, this.closeReturnSource) = (canGoToStore, sourcePage, sourcePopupPage, closeReturnSource);
        this.lastSelectedBuilding = lastSelectedBuilding;
        this.enterBuildingDirectly = enterBuildingDirectly;
        this.onReturnToSource = onReturnToSource;
        if (costsData is not [_, ..])
            return;
        ShowCosts();
        UpdateButtonState();
    }

    public bool CheckRequirements() => playerStatus.Value.Data.CheckRequirements(requirementsData);

    public bool IsDisabled() => disabled;

    public bool IsFree() => isFree;

    public ButtonUI GetButton() => buttonUI;

    public void ResetButton() => (disabled, isPayable, costsData, requirementsData, endDateTime) = (false, true, null, null, null);

    protected override void OnEnabled()
    {
        whileEnabled.Add<OnWalletUpdated>(_ => UpdateButtonState());
        UpdateButtonState();
        Arrive(deal.Money);
    }

    protected override void OnStep()
    {
        if (isFree)
            return;
        if (endDateTime is not null && costsData is [var cost, ..])
            Reprice(cost);
        if (updateStatus || endDateTime is not null)
            UpdateButtonState();
    }

    void Reprice(CostData cost)
    {
        var price = economyConfig.Value.Data.GetMinutesCostValue(endDateTime, GameTimeController.GetServerCurrentTime());
        if (price == cost.price)
            return;
        cost.price = price;
        ShowCosts();
    }

    protected override void OnDisabled()
    {
        whileEnabled.RemoveAll();
        if (resetOnDisable)
            ResetButton();
    }

    void UpdateButtonState()
    {
        if (costsData is null || disabled)
            return;
        if (!isFree && isPayable != Wallet.CheckCosts(costsData))
            ShowCosts();
        if (isFree)
            ShowFree();
        else if (!CheckRequirements() || endDateTime is { } end && (end - GameTimeController.GetServerCurrentTime()).TotalSeconds <= LastSeconds)
            SetDisabled();
        else if (isPayable)
            ShowPayable(isSpecial ? payOnce ??= PayOnce : actionButton);
        else if (sendToStore)
            ShowPayable(goToStore ??= GoToStore);
        else
            SetDisabled();
    }

    void ShowPayable(Action? action)
    {
        buttonUI.SetColor(isSpecial ? currencySpecialColor : canBuyColor);
        buttonUI.SetInteractable(true);
        buttonUI.SetAction(action);
    }

    /// <summary>Who taps twice has meant one: the next is another deal.</summary>
    void PayOnce()
    {
        Arrive(currencySpecial);
        actionButton?.Invoke();
    }

    void ShowFree()
    {
        buttonUI.SetValueText($"<color=#{freeCostColor.ToHex()}>{StringTables.Get(Texts.Base, FREE_LOCALIZATION).ToUpperInvariant()}</color>");
        buttonUI.SetInteractable(true);
        if (freeUsesSpecialColor)
            buttonUI.SetColor(currencySpecialColor);
        buttonUI.SetAction(() =>
        {
            isFree = false;
            UpdateButtonState();
            ShowCosts();
            // the owner may give the next one away, too
            actionButton?.Invoke();
        });
    }

    /// <summary>Buys what the player lacks; he may have earned it since the button was last looked at.</summary>
    void GoToStore()
    {
        if (CanBuy?.Invoke() != false && Wallet.TryGetInvalidCost(costsData, out var missing))
            SendToStore(missing!);
        else
            actionButton?.Invoke();
    }

    void SendToStore(CostData invalidCost) => Send(new TriggerBuyMoreStore(
        sourcePage, sourcePopupPage, invalidCost.currencySubType is CurrencyType.SC or CurrencyType.HC ? invalidCost.currencySubType.ToString() : "",
        goDirectlyToStore: false, closeReturnSource, invalidCost, lastSelectedBuilding, enterBuildingDirectly, onReturnToSource));
}
