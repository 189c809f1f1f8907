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

    /// <summary>True if a tap opens the store when the player can't pay.</summary>
    bool sendToStore = true;

    // parameters of TriggerBuyMoreStore, which opens the store
    bool closeReturnSource, enterBuildingDirectly;
    string sourcePage = "", sourcePopupPage = "";
    Action? onReturnToSource;
    Component? lastSelectedBuilding;

    /// <summary>
    /// Returns whether the player may buy now. If not, a tap calls the button's action, which explains the reason, instead of opening the store.
    /// </summary>
    public Func<bool>? CanBuy { get; set; }

    readonly Listeners enabledListeners = new();

    /// <summary>Delegates of methods. They are created only once, because the button may be updated in each frame.</summary>
    readonly Action payOnce, goToStore, useFreeAction;
    Action? actionButton;
    string? label;
    RequirementData[]? requirementsData;

    /// <summary>The end of the waiting time that the player can skip, or null if the button is for something else.</summary>
    DateTime? endDateTime;
    bool disabled, isFree, useSpaceFix;

    /// <summary>True if the player had enough money when the price text was last updated. Otherwise the text can be red.</summary>
    bool isPriceShownAsPayable = true;

    /// <summary>True if the price is in <see cref="currencySpecial"/>.</summary>
    bool isSpecial;

    /// <summary>
    /// The label, end and currency of the current offer. When one of them changes, taps are ignored for a moment, because they were meant for the previous
    /// offer.
    /// </summary>
    (string? Label, DateTime? End, CurrencyType Money) currentOffer;

    public CostButtonUI()
    {
        payOnce = PayOnce;
        goToStore = GoToStore;
        useFreeAction = UseFreeAction;
    }

    public CostData[]? costsData { get; private set; }

    PlayerWalletData Wallet => playerWallet.Value.Data;

    /// <summary>Sets the button's action, label and price. Null as the price means that the action is free.</summary>
    public void FillCheckCostButton(Action? actionButton, string? textButton, CostData? costData) =>
        FillCheckCostsButton(actionButton, textButton, costData is null ? [] : [costData]);

    public void FillCheckCostButton(Action? actionButton, string? textButton, CostDataWithString? costData) =>
        FillCheckCostButton(actionButton, textButton, costData is null ? null : new CostData(costData));

    public void FillCheckCostsButton(Action? actionButton, string? textButton, IReadOnlyList<CostData>? costs, bool useSpaceFix = false) =>
        FillCheckCostsAndRequirementsButton(actionButton, textButton, costs, requirements: null, useSpaceFix);

    /// <summary>Sets up the button for an action that has several prices, and requirements that must be met, too.</summary>
    /// <param name="useSpaceFix">True for smaller gaps in the price text.</param>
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
        var cost = economyConfig.Value.Data.GetMinutesCostData(dateTime, GameTimeController.GetServerCurrentTime());
        SetCosts(actionButton, textButton, cost is null ? [] : [cost]);
    }

    public void FillCheckRequirementButton(Action? actionButton, string? textButton, RequirementData requirement) =>
        FillCheckRequirementsButton(actionButton, textButton, [requirement]);

    /// <summary>Sets up the button without a price. The player can use it if all these requirements are met.</summary>
    public void FillCheckRequirementsButton(Action? actionButton, string? textButton, RequirementData[] requirements)
    {
        ResetButton();
        requirementsData = requirements;
        costsData = [];
        SetActionAndLabel(actionButton, textButton);
        UpdateStyle();
        IgnoreTapsMeantForPreviousOffer();
        UpdateButtonState();
    }

    /// <summary>Sets the button's action, label and prices, and updates everything that depends on them.</summary>
    void SetCosts(Action? action, string? textButton, IReadOnlyList<CostData>? costs)
    {
        // copies, because LowerPriceForSkipping changes the price
        costsData = [.. (costs ?? []).Select(static cost => cost.Clone())];
        SetActionAndLabel(action, textButton);
        UpdatePriceText();
        UpdateStyle();
        IgnoreTapsMeantForPreviousOffer();
        UpdateButtonState();
    }

    void SetActionAndLabel(Action? action, string? newLabel)
    {
        actionButton = action;
        label = newLabel;
        buttonUI.FillButton(action, newLabel);
    }

    /// <summary>Gives the button its special style if the price is in <see cref="currencySpecial"/>, and its normal style otherwise.</summary>
    void UpdateStyle()
    {
        var wasSpecial = isSpecial;
        isSpecial = PlayerWalletData.CheckHasCost(costsData!, currencySpecial);
        if (isSpecial != wasSpecial)
            buttonUI.button.SetStyle(isSpecial ? currencySpecialStyle : style);
    }

    /// <summary>Ignores taps for a moment if the button has just begun to offer something else. Such taps were meant for the previous offer.</summary>
    void IgnoreTapsMeantForPreviousOffer()
    {
        var newOffer = (Label: label, End: endDateTime, Money: GetPaidCurrency());
        if (newOffer != currentOffer)
            RestartTapGuard(newOffer.Money);
        currentOffer = newOffer;
    }

    /// <summary>Returns the currency that the player would lose by accident, or NONE if the price is only in other currencies.</summary>
    CurrencyType GetPaidCurrency()
    {
        if (isSpecial)
            return currencySpecial;

        return PlayerWalletData.CheckHasCost(costsData!, CurrencyType.SC) ? CurrencyType.SC : CurrencyType.NONE;
    }

    /// <summary>Ignores taps for a moment, unless the action costs neither coins nor the special currency.</summary>
    void RestartTapGuard(CurrencyType currency)
    {
        if (currency != CurrencyType.NONE)
            buttonUI.tapGuard?.Restart();
    }

    /// <summary>Updates the price text. If the button doesn't lead to the store, prices that the player can't pay are red.</summary>
    void UpdatePriceText()
    {
        isPriceShownAsPayable = Wallet.CheckCosts(costsData);

        // without a payer, all prices have the normal colour
        var payer = sendToStore ? null : Wallet;
        buttonUI.SetValueText(PlayerWalletData.GetCostsText(costsData, useSpaceFix, payer));
    }

    /// <summary>Replaces the prices without checking again whether the button is enabled.</summary>
    public void SetCheckCost(CostData[] costs)
    {
        costsData = costs;
        UpdatePriceText();
        UpdateStyle();
        IgnoreTapsMeantForPreviousOffer();
    }

    /// <summary>Makes the button free of charge for its next use.</summary>
    public void SetIsFreeButton(bool isFree = true)
    {
        this.isFree = isFree;
        UpdateButtonState();
    }

    /// <summary>Changes the end of the waiting time that the player can skip. The price follows in the next frame.</summary>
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

        var hasPrice = costsData?.Length > 0;
        if (hasPrice)
        {
            UpdatePriceText();
            UpdateButtonState();
        }
    }

    public bool CheckRequirements() => playerStatus.Value.Data.CheckRequirements(requirementsData);

    public bool IsDisabled() => disabled;

    public bool IsFree() => isFree;

    public ButtonUI GetButton() => buttonUI;

    /// <summary>Removes the price, the requirements and the waiting time.</summary>
    public void ResetButton()
    {
        disabled = false;
        isPriceShownAsPayable = true;
        costsData = null;
        requirementsData = null;
        endDateTime = null;
    }

    protected override void OnEnabled()
    {
        enabledListeners.Add<OnWalletUpdated>(_ => UpdateButtonState());
        UpdateButtonState();
        RestartTapGuard(currentOffer.Money);
    }

    /// <summary>Keeps the price for skipping a waiting time up to date, because it falls with the time that is left.</summary>
    protected override void OnStep()
    {
        if (isFree)
            return;

        var skipsWaitingTime = endDateTime is not null;
        if (skipsWaitingTime)
            LowerPriceForSkipping();

        // other buttons are only updated when the player's wallet changes
        var needsUpdateInEachFrame = updateStatus || skipsWaitingTime;
        if (needsUpdateInEachFrame)
            UpdateButtonState();
    }

    /// <summary>Adapts the price for skipping the waiting time to the time that is left.</summary>
    void LowerPriceForSkipping()
    {
        if (costsData is null or [])
            return;

        // only gems can skip a waiting time, so there is a single price
        var cost = costsData[0];
        var newPrice = economyConfig.Value.Data.GetMinutesCostValue(endDateTime, GameTimeController.GetServerCurrentTime());
        if (newPrice == cost.price)
            return;

        cost.price = newPrice;
        UpdatePriceText();
    }

    protected override void OnDisabled()
    {
        enabledListeners.RemoveAll();
        if (resetOnDisable)
            ResetButton();
    }

    /// <summary>Decides what a tap on the button does now, and whether the player can tap it.</summary>
    void UpdateButtonState()
    {
        if (costsData is null || disabled)
            return;

        if (isFree)
        {
            ShowFree();
            return;
        }

        // update the text, because a price that the player can't pay can be red
        var canPlayerPay = Wallet.CheckCosts(costsData);
        if (canPlayerPay != isPriceShownAsPayable)
            UpdatePriceText();

        var isActionAvailable = CheckRequirements() && !IsTooLateToSkipWaitingTime();
        if (isActionAvailable && canPlayerPay)
            EnableWithAction(GetPaymentAction());
        else if (isActionAvailable && sendToStore)
            EnableWithAction(goToStore);
        else
            SetDisabled();
    }

    /// <summary>Returns whether so little waiting time is left that the player shouldn't pay for it. False if the button is for something else.</summary>
    bool IsTooLateToSkipWaitingTime()
    {
        if (endDateTime is null)
            return false;

        var remainingTime = endDateTime.Value - GameTimeController.GetServerCurrentTime();
        return remainingTime.TotalSeconds <= MinSkippableSeconds;
    }

    /// <summary>Returns the button's action. If it costs the special currency, a double tap calls it only once.</summary>
    Action? GetPaymentAction() => isSpecial ? payOnce : actionButton;

    void EnableWithAction(Action? action)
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

    /// <summary>Shows the word "free" instead of a price, and lets the player use the action once without paying.</summary>
    void ShowFree()
    {
        var freeText = StringTables.Get(TextTables.Common, FREE_LOCALIZATION).ToUpperInvariant();
        buttonUI.SetValueText($"<color=#{freeCostColor.ToHex()}>{freeText}</color>");
        buttonUI.SetInteractable(true);
        if (freeUsesSpecialColor)
            buttonUI.SetColor(currencySpecialColor);

        // a tap calls UseFreeAction, which then shows the price again
        buttonUI.SetAction(useFreeAction);
    }

    /// <summary>Calls the button's action for free. The next time, the action has its normal price again.</summary>
    void UseFreeAction()
    {
        isFree = false;
        UpdateButtonState();
        UpdatePriceText();

        // call the action last, because it may set isFree to true again, and the lines above must not undo that
        actionButton?.Invoke();
    }

    /// <summary>
    /// Opens the store if the player lacks money for the price. Calls the button's action instead if the player has enough money after all, or may not buy now.
    /// </summary>
    void GoToStore()
    {
        var mayBuy = CanBuy is null || CanBuy();
        if (mayBuy && Wallet.TryGetInvalidCost(costsData, out var unpayableCost))
            SendToStore(unpayableCost!);
        else
            actionButton?.Invoke();
    }

    /// <summary>Opens the store or a popup that sells the currency that the player lacks.</summary>
    void SendToStore(CostData invalidCost)
    {
        // only coins and gems have their own part of the store
        var currency = invalidCost.currencySubType;
        var storeSession = currency is CurrencyType.SC or CurrencyType.HC ? currency.ToString() : "";
        Send(new TriggerBuyMoreStore(sourcePage, sourcePopupPage, storeSession, goDirectlyToStore: false, closeReturnSource,
            invalidCost, lastSelectedBuilding, enterBuildingDirectly, onReturnToSource));
    }
}
