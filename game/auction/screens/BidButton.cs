namespace Vantor.UI;

/// <summary>The states of the bid button that have a look of their own.</summary>
public enum BidButtonState
{
    NORMAL_UNPRESSED = 0,
    NORMAL_PRESSED = 1,

    /// <summary>The game bids automatically for the player.</summary>
    AUTO_PRESSED = 2,
}

/// <summary>Controls the look of the bid button, the hint about automatic bidding, and how a tutorial leads a new player to the button.</summary>
public class BidButton : Component
{
    const string HOLD_TEXT = "auto_bid_hold", CANCEL_TEXT = "auto_bid_cancel", StopText = "auto_bid_stop", StoppedText = "auto_bid_stopped",
        LetGoText = "auto_bid_let_go", DearText = "auto_bid_dear", BidText = "bid", LeadsText = "you_lead", CallsText = "bid_wins";
    const float StoppedSeconds = 2;

    /// <summary>The share of the holding time below which a press is treated as a tap.</summary>
    const float LeastHold = 0.15f;

    public AddressableScriptableReference<RuntimeInputStateScriptable> runtimeInputScriptable = new();
    public Dictionary<BidButtonState, BoxStyle> bidButtonSprites = [];
    public BoxGraphic image = null!;
    public Button button = null!;
    public SceneObject holderGroup = null!;
    public Text holderText = null!;

    /// <summary>A ring that fills while the button is held.</summary>
    public Image holdRing = null!;

    /// <summary>Says what a tap does, or that the player has the highest bid.</summary>
    public Text labelText = null!;

    /// <summary>The look of the button while the player has the highest bid and needn't do anything.</summary>
    public BoxStyle leadingLook = new();
    public ObjectEffectMonoBehaviour? forceBidEffect;

    bool isLocked, isAutomatic, isHeld, isTooExpensive;

    /// <summary>The look of the button in its current mode, and the one while it is pressed.</summary>
    public BoxStyle CurrentLook { get; private set; } = new();
    public BoxStyle PressedLook { get; private set; } = new();

    public bool IsLeading { get; private set; }

    /// <summary>True if all rivals have left, but the highest bid is still that of a rival.</summary>
    public bool HaveAllRivalsLeft { get; private set; }

    protected override void OnStarted() => forceBidEffect?.OnEndEffectEvent.Add(OnEndEffect);

    public void SetState(bool autoBidding)
    {
        CurrentLook = bidButtonSprites[autoBidding ? BidButtonState.AUTO_PRESSED : BidButtonState.NORMAL_UNPRESSED];
        PressedLook = bidButtonSprites[autoBidding ? BidButtonState.AUTO_PRESSED : BidButtonState.NORMAL_PRESSED];
        (isAutomatic, isHeld, isTooExpensive) = (autoBidding, false, false);
        ShowHint();
        SetBidStatus(IsLeading, HaveAllRivalsLeft);
    }

    /// <summary>Updates the hint during automatic bidding.</summary>
    /// <param name="isHeld">True if the player still holds the button.</param>
    /// <param name="isDear">True if the price is above the value that the player expects.</param>
    public void UpdateAutoBidHint(bool isHeld, bool isDear)
    {
        if (!isAutomatic || (this.isHeld, this.isTooExpensive) == (isHeld, isDear))
            return;
        (this.isHeld, this.isTooExpensive) = (isHeld, isDear);
        ShowHint();
    }

    /// <param name="share">How much of the time until automatic bidding starts has passed, from 0 to 1; 0 while nobody holds the button.</param>
    public void ShowHoldProgress(float share)
    {
        holdRing.Object.Parent!.SetActive(share > LeastHold);
        holdRing.Fill = share;
    }

    void ShowHint()
    {
        holderText.Localized(new(Texts.Auction, !isAutomatic ? HOLD_TEXT : isTooExpensive ? DearText : isHeld ? LetGoText : CANCEL_TEXT));
        holderGroup.Get<BoxGraphic>()!.Style = isTooExpensive ? Theme.Badge : Theme.Pill;
    }

    /// <summary>Confirms for a moment that automatic bidding has stopped.</summary>
    public void ConfirmStopped()
    {
        holderText.Localized(new(Texts.Auction, StoppedText));
        CallLater(StoppedSeconds, ShowHint);
    }

    public void SetBidStatus(bool isLeading, bool isCalling)
    {
        (IsLeading, HaveAllRivalsLeft) = (isLeading, isCalling);
        labelText.Localized(new(Texts.Auction, isAutomatic ? StopText : isLeading ? LeadsText : isCalling ? CallsText : BidText));
        button.StateChanged!(button.State);
    }

    /// <summary>Gives the button its own look. Called after the usual look for this state has been applied.</summary>
    public void ApplyLook(ControlState state)
    {
        if (state != ControlState.Off)
            image.Style = state == ControlState.Pressed ? PressedLook : CurrentLook;
        else if (IsLeading)
            image.Style = leadingLook;
    }

    public void SetEnableAutoBid(bool enabled) => holderGroup.SetActive(enabled);

    /// <summary>Blocks everything but this button, and waits until it was tapped.</summary>
    /// <param name="isLed">Returns false once the tutorial is over, which ends the waiting.</param>
    public IEnumerator ForceClick(Func<bool> isLed)
    {
        if (forceBidEffect is not { } effect)
            yield break;
        isLocked = true;
        runtimeInputScriptable.Value.Data.SetLockInputs(true);
        for (var guidance = effect.ShowEffects(); !guidance.effectIsEnded && isLed();)
            yield return null;
        effect.RemoveEffects();
    }

    public void CancelForceClick() => forceBidEffect?.RemoveEffects();

    void OnEndEffect()
    {
        if (!isLocked)
            return;
        isLocked = false;
        runtimeInputScriptable.Value.Data.SetLockInputs(false);
    }
}
