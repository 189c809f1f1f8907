namespace Vantor.UI;

/// <summary>The states in which the bid button looks different.</summary>
public enum BidButtonState
{
    NORMAL_UNPRESSED = 0,
    NORMAL_PRESSED = 1,

    /// <summary>The game bids automatically for the player, whether the button is pressed or not.</summary>
    AUTO_PRESSED = 2,
}

/// <summary>Controls the style of the bid button, the hint about automatic bidding, and how a tutorial leads a new player to the button.</summary>
public class BidButton : Component
{
    const string HOLD_TEXT = "auto_bid_hold", CANCEL_TEXT = "auto_bid_cancel", StopAutoBidText = "auto_bid_stop", AutoBidStoppedText = "auto_bid_stopped",
        ReleaseButtonText = "auto_bid_let_go", TooExpensiveText = "auto_bid_dear", BidText = "bid", LeadingText = "you_lead", WinningBidText = "bid_wins";
    const float StoppedSeconds = 2;

    /// <summary>
    /// How long the player must hold the bid button until a progress ring appears, as a fraction of the time after which automatic bidding starts.
    /// </summary>
    const float MinHoldFraction = 0.15f;

    public AddressableScriptableReference<RuntimeInputStateScriptable> runtimeInputScriptable = new();
    public Dictionary<BidButtonState, BoxStyle> bidButtonSprites = [];
    public BoxGraphic image = null!;
    public Button button = null!;
    public SceneObject holderGroup = null!;
    public Text holderText = null!;

    /// <summary>The ring that fills while the player holds the button to start automatic bidding.</summary>
    public Image holdRing = null!;

    /// <summary>The text on the button, which says what a tap does or that the player has the highest bid.</summary>
    public Text labelText = null!;

    /// <summary>The style of the button while the player has the highest bid and can't bid again.</summary>
    public BoxStyle leadingStyle = new();
    public ObjectEffectMonoBehaviour? forceBidEffect;

    /// <summary>The sign below the button that explains automatic bidding.</summary>
    public SceneObject HintSign { get => holderGroup; set => holderGroup = value; }

    public Text HintText { get => holderText; set => holderText = value; }

    /// <summary>True while the player can tap nothing but this button, because a tutorial waits for the tap.</summary>
    bool isOtherInputLocked;
    bool isAutomatic, isHeld, isTooExpensive;

    /// <summary>The style of the button while it isn't pressed. It changes when automatic bidding starts or ends.</summary>
    public BoxStyle NormalStyle { get; private set; } = new();

    /// <summary>The style of the button while it is pressed. It changes when automatic bidding starts or ends.</summary>
    public BoxStyle PressedStyle { get; private set; } = new();

    public bool PlayerHasHighestBid { get; private set; }

    /// <summary>True if the player's next bid wins, because all rivals have left the bidding. The highest bid is still that of a rival.</summary>
    public bool IsNextBidWinning { get; private set; }

    protected override void OnStarted() => forceBidEffect?.OnEndEffectEvent.Add(UnlockOtherInput);

    /// <summary>Changes the button's styles and texts when automatic bidding starts or ends.</summary>
    public void SetState(bool autoBidding)
    {
        // during automatic bidding, the button looks the same whether it is pressed or not
        NormalStyle = bidButtonSprites[autoBidding ? BidButtonState.AUTO_PRESSED : BidButtonState.NORMAL_UNPRESSED];
        PressedStyle = bidButtonSprites[autoBidding ? BidButtonState.AUTO_PRESSED : BidButtonState.NORMAL_PRESSED];

        // the hint depends on these values
        isAutomatic = autoBidding;
        isHeld = false;
        isTooExpensive = false;
        ShowHint();

        UpdateLabelAndStyle();
    }

    /// <summary>Updates the hint beside the button during automatic bidding.</summary>
    /// <param name="isHeld">True if the player still holds the button.</param>
    /// <param name="isTooExpensive">True if the price is above the value that the player expects.</param>
    public void UpdateAutoBidHint(bool isHeld, bool isTooExpensive)
    {
        var hasChanged = this.isHeld != isHeld || this.isTooExpensive != isTooExpensive;
        if (!isAutomatic || !hasChanged)
            return;

        this.isHeld = isHeld;
        this.isTooExpensive = isTooExpensive;
        ShowHint();
    }

    /// <param name="progress">How long the player has held the button, as a fraction of the time after which automatic bidding starts. 0 if the player doesn't
    /// hold the button.</param>
    public void ShowHoldProgress(float progress)
    {
        holdRing.Object.Parent!.SetActive(progress > MinHoldFraction);
        holdRing.FillFraction = progress;
    }

    void ShowHint()
    {
        HintText.Localize(new(TextTables.Auction, GetHintKey()));
        HintSign.Get<BoxGraphic>()!.Style = isTooExpensive ? Theme.Badge : Theme.Pill;
    }

    string GetHintKey()
    {
        if (!isAutomatic)
            return HOLD_TEXT;
        if (isTooExpensive)
            return TooExpensiveText;
        return isHeld ? ReleaseButtonText : CANCEL_TEXT;
    }

    /// <summary>Shows for a moment that automatic bidding has stopped.</summary>
    public void ShowAutoBidStopped()
    {
        HintText.Localize(new(TextTables.Auction, AutoBidStoppedText));
        CallLater(StoppedSeconds, ShowHint);
    }

    /// <summary>Updates the button's label and style, if anything has changed. Called in each frame.</summary>
    /// <param name="isLeading">True if the player has the highest bid.</param>
    /// <param name="isNextBidWinning">True if a rival has the highest bid, but no rival is left to outbid the player.</param>
    public void SetBidStatus(bool isLeading, bool isNextBidWinning)
    {
        var hasChanged = PlayerHasHighestBid != isLeading || IsNextBidWinning != isNextBidWinning;
        if (!hasChanged)
            return;

        PlayerHasHighestBid = isLeading;
        IsNextBidWinning = isNextBidWinning;
        UpdateLabelAndStyle();
    }

    void UpdateLabelAndStyle()
    {
        labelText.Localize(new(TextTables.Auction, GetLabelKey()));

        // this callback also applies the button's style
        button.StateChanged!(button.State);
    }

    string GetLabelKey()
    {
        if (isAutomatic)
            return StopAutoBidText;
        if (PlayerHasHighestBid)
            return LeadingText;
        return IsNextBidWinning ? WinningBidText : BidText;
    }

    /// <summary>
    /// Gives the button the style for its state, and a special style while the player has the highest bid. Called after each change of the state, because the
    /// button then gets a default style.
    /// </summary>
    public void ApplyStyle(ControlState state)
    {
        if (state != ControlState.Disabled)
            image.Style = state == ControlState.Pressed ? PressedStyle : NormalStyle;
        else if (PlayerHasHighestBid)
            image.Style = leadingStyle;
    }

    public void SetEnableAutoBid(bool enabled) => HintSign.SetActive(enabled);

    /// <summary>Lets a hand point at this button. Blocks all other input until the player has tapped the button, or the tutorial is over.</summary>
    public IEnumerator ForceClick(Func<bool> isTutorialActive)
    {
        if (forceBidEffect is not { } pointingHand)
            yield break;

        LockOtherInput();
        var shownHand = pointingHand.ShowEffects();
        while (!shownHand.effectIsEnded && isTutorialActive())
            yield return null;

        // the end of the effect calls UnlockOtherInput
        pointingHand.RemoveEffects();
    }

    public void CancelForceClick() => forceBidEffect?.RemoveEffects();

    void LockOtherInput()
    {
        isOtherInputLocked = true;
        runtimeInputScriptable.Value.Data.SetLockInputs(true);
    }

    /// <summary>Allows other input again after the player has tapped the button, or the guidance was cancelled.</summary>
    void UnlockOtherInput()
    {
        if (!isOtherInputLocked)
            return;

        isOtherInputLocked = false;
        runtimeInputScriptable.Value.Data.SetLockInputs(false);
    }
}
