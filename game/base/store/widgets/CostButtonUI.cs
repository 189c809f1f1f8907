namespace Vantor.UI;

/// <summary>
/// A button for an action that has a price. If the player can't pay, a tap opens the store. The button only checks and shows the price; its action must charge
/// the player.
/// </summary>
public class CostButtonUI : Component
{
    const string FREE_LOCALIZATION = "free";

    /// <summary>A waiting time can't be skipped for gems any more when this many seconds or fewer are left.</summary>
    internal const float MinSkippableSeconds = 3;

    public AddressableScriptableReference<SettingsEconomyConfigScriptable> economyConfig = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWallet = new();
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> playerStatus = new();
    public ButtonUI buttonUI = null!;

    public Colour canBuyColor = Colour.White;
    public Colour disableColor = Colour.White;

    /// <summary>A price in this currency gives the button its special style and colour.</summary>
    public CurrencyType currencySpecial = CurrencyType.HC;
    public ButtonStyle style = ButtonStyle.Primary, currencySpecialStyle = ButtonStyle.Gems;
    public Colour currencySpecialColor = Colour.White;
    public bool freeUsesSpecialColor;
    public Colour freeCostColor = Colour.FromHex("FFEB04");

    /// <summary>True to update the button in each frame, and not only when its price or the player's wallet changes.</summary>
    public bool updateStatus;
    public bool resetOnDisable;

    // sendToStore is true if a tap opens the store when the player can't pay; the other fields are parameters of TriggerBuyMoreStore
    bool sendToStore = true, closeReturnSource, enterBuildingDirectly;
    string sourcePage = "", sourcePopupPage = "";
    Action? onReturnToSource;
    Component? lastSelectedBuilding;

    /// <summary>
    /// Returns whether the player may buy now. If not, a tap calls the button's action, which explains the reason, instead of opening the store.
    /// </summary>
    public Func<bool>? CanBuy { get; set; }

    readonly Listeners enabledListeners = new();
    Action? actionButton, payOnce, goToStore;
    RequirementData[]? requirementsData;
    DateTime? endDateTime;
    bool disabled, isFree, useSpaceFix;
    bool isPayable = true, isSpecial;

    /// <summary>
    /// The label, end and currency of the current offer. When one of them changes, taps are ignored for a moment, because they were meant for the previous
    /// offer.
    /// </summary>
    (string? Label, DateTime? End, CurrencyType Money) currentOffer;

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
        requirementsData = requirements;
        this.useSpaceFix = useSpaceFix;
        SetCosts(actionButton, textButton, costs);
    }

    /// <summary>Lets the player pay gems with this button to skip a waiting time. The price falls as less time is left.</summary>
    public void FillCheckTimeHcCostButton(Action? actionButton, string? textButton, DateTime? dateTime)
    {
        ResetButton();
        endDateTime = dateTime;
        SetCosts(actionButton, textButton,
            economyConfig.Value.Data.GetMinutesCostData(dateTime, GameTimeController.GetServerCurrentTime()) is { } cost ? [cost] : []);
    }

    public void FillCheckRequirementButton(Action? actionButton, string? textButton, RequirementData requirement) =>
        FillCheckRequirementsButton(actionButton, textButton, [requirement]);

    /// <summary>Sets up the button without a price. The player can use it if all these requirements are met.</summary>
    public void FillCheckRequirementsButton(Action? actionButton, string? textButton, RequirementData[] requirements)
    {
        ResetButton();
        requirementsData = requirements;
        costsData = [];
        this.actionButton = actionButton;
        buttonUI.FillButton(actionButton, textButton);
        UpdateCurrencyStyle(null, null);
        UpdateButtonState();
    }

    void SetCosts(Action? action, string? textButton, IReadOnlyList<CostData>? costs)
    {
        actionButton = action;
        costsData = [.. (costs ?? []).Select(static cost => cost.Clone())];
        buttonUI.FillButton(action, textButton);
        UpdatePriceText();
        UpdateCurrencyStyle(textButton, endDateTime);
        UpdateButtonState();
    }

    void UpdateCurrencyStyle(string? label, DateTime? end)
    {
        var wasSpecial = isSpecial;
        isSpecial = PlayerWalletData.CheckHasCost(costsData!, currencySpecial);
        if (isSpecial != wasSpecial)
            buttonUI.button.SetStyle(isSpecial ? currencySpecialStyle : style);
        var next = (label, end, isSpecial ? currencySpecial : PlayerWalletData.CheckHasCost(costsData!, CurrencyType.SC) ? CurrencyType.SC : CurrencyType.NONE);
        if (next != currentOffer)
            RestartTapGuard(next.Item3);
        currentOffer = next;
    }

    void RestartTapGuard(CurrencyType currency)
    {
        if (currency != CurrencyType.NONE)
            buttonUI.tapGuard?.Restart();
    }

    /// <summary>Updates the price text. If the button doesn't lead to the store, prices that the player can't pay are red.</summary>
    void UpdatePriceText()
    {
        isPayable = Wallet.CheckCosts(costsData);
        buttonUI.SetValueText(PlayerWalletData.GetCostsText(costsData, useSpaceFix, sendToStore ? null : Wallet));
    }

    /// <summary>Replaces the prices without checking again whether the button is enabled.</summary>
    public void SetCheckCost(CostData[] costs)
    {
        costsData = costs;
        UpdatePriceText();
        UpdateCurrencyStyle(currentOffer.Label, currentOffer.End);
    }

    /// <summary>Makes the button free of charge for its next use.</summary>
    public void SetIsFreeButton(bool isFree = true)
    {
        this.isFree = isFree;
        UpdateButtonState();
    }

    public void UpdateEndTime(DateTime? dateTime) => endDateTime = dateTime;

    /// <summary>True disables the button even if the player can pay. After a call with false, the button stays disabled until its next update.</summary>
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

    /// <summary>Sets whether the button opens the store if the player can't pay, and the page to which the store returns.</summary>
    public void SetSourcePage(bool canGoToStore, string sourcePage, string sourcePopupPage = "", bool closeReturnSource = false,
        Component? lastSelectedBuilding = null, bool enterBuildingDirectly = false, Action? onReturnToSource = null)
    {
        sendToStore = canGoToStore;
        this.sourcePage = sourcePage;
        this.sourcePopupPage = sourcePopupPage;
        this.closeReturnSource = closeReturnSource;
        this.lastSelectedBuilding = lastSelectedBuilding;
        this.enterBuildingDirectly = enterBuildingDirectly;
        this.onReturnToSource = onReturnToSource;
        if (costsData is not [_, ..])
            return;

        UpdatePriceText();
        UpdateButtonState();
    }

    public bool CheckRequirements() => playerStatus.Value.Data.CheckRequirements(requirementsData);

    public bool IsDisabled() => disabled;

    public bool IsFree() => isFree;

    public ButtonUI GetButton() => buttonUI;

    public void ResetButton() => (disabled, isPayable, costsData, requirementsData, endDateTime) = (false, true, null, null, null);

    protected override void OnEnabled()
    {
        enabledListeners.Add<OnWalletUpdated>(_ => UpdateButtonState());
        UpdateButtonState();
        RestartTapGuard(currentOffer.Money);
    }

    protected override void OnStep()
    {
        if (isFree)
            return;

        if (endDateTime is not null && costsData is [var cost, ..])
            UpdatePrice(cost);
        if (updateStatus || endDateTime is not null)
            UpdateButtonState();
    }

    void UpdatePrice(CostData cost)
    {
        var price = economyConfig.Value.Data.GetMinutesCostValue(endDateTime, GameTimeController.GetServerCurrentTime());
        if (price == cost.price)
            return;

        cost.price = price;
        UpdatePriceText();
    }

    protected override void OnDisabled()
    {
        enabledListeners.RemoveAll();
        if (resetOnDisable)
            ResetButton();
    }

    void UpdateButtonState()
    {
        if (costsData is null || disabled)
            return;

        if (!isFree && isPayable != Wallet.CheckCosts(costsData))
            UpdatePriceText();
        if (isFree)
            ShowFree();
        else if (!CheckRequirements() || endDateTime is { } end && (end - GameTimeController.GetServerCurrentTime()).TotalSeconds <= MinSkippableSeconds)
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

    /// <summary>Calls the button's action and ignores taps for a moment, so that a double tap doesn't buy twice.</summary>
    void PayOnce()
    {
        RestartTapGuard(currencySpecial);
        actionButton?.Invoke();
    }

    void ShowFree()
    {
        buttonUI.SetValueText($"<color=#{freeCostColor.ToHex()}>{StringTables.Get(TextTables.Common, FREE_LOCALIZATION).ToUpperInvariant()}</color>");
        buttonUI.SetInteractable(true);
        if (freeUsesSpecialColor)
            buttonUI.SetColor(currencySpecialColor);
        buttonUI.SetAction(() =>
        {
            isFree = false;
            UpdateButtonState();
            UpdatePriceText();

            // call the action last, because it may set isFree to true again, and the lines above must not undo that
            actionButton?.Invoke();
        });
    }

    /// <summary>
    /// Opens the store if the player lacks money for the price. Calls the button's action instead if the player has enough money after all, or may not buy now.
    /// </summary>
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
