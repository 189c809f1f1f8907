namespace Vantor.UI;

/// <summary>How the bid button looks.</summary>
public enum BidButtonState
{
    NORMAL_UNPRESSED = 0,
    NORMAL_PRESSED = 1,

    /// <summary>The game bids by itself.</summary>
    AUTO_PRESSED = 2,
}

/// <summary>The look of the bid button, the hint about automatic bidding, and the tap to which a newcomer is led.</summary>
public class BidButton : Component
{
    const string HOLD_TEXT = "auto_bid_hold", CANCEL_TEXT = "auto_bid_cancel", StopText = "auto_bid_stop", StoppedText = "auto_bid_stopped", LetGoText = "auto_bid_let_go", DearText = "auto_bid_dear", BidText = "bid", LeadsText = "you_lead", CallsText = "bid_wins";
    const float StoppedSeconds = 2;

    /// <summary>From this share on it is no tap.</summary>
    const float LeastHold = 0.15f;

    public AddressableScriptableReference<RuntimeInputStateScriptable> runtimeInputScriptable = new();
    public Dictionary<BidButtonState, BoxStyle> bidButtonSprites = [];
    public Shape image = null!;
    public Button button = null!;
    public SceneObject holderGroup = null!;
    public Text holderText = null!;

    /// <summary>Fills while the button is held.</summary>
    public Image holdRing = null!;

    /// <summary>Says what a tap does, or that the player is ahead.</summary>
    public Text labelText = null!;

    /// <summary>Worn while the player's own bid is the highest: he has nothing to do, and that is good.</summary>
    public BoxStyle leadingFace = new();
    public ObjectEffectMonoBehaviour? forceBidEffect;

    bool isLocked, isAutomatic, isHeld, isDear;

    /// <summary>The face in its present mode, and the one while a finger is on it.</summary>
    public BoxStyle Face { get; private set; } = new();
    public BoxStyle PressedFace { get; private set; } = new();

    public bool IsLeading { get; private set; }

    /// <summary>Nobody is left to answer, and yet a rival's bid is still the highest.</summary>
    public bool IsCalling { get; private set; }

    protected override void OnStarted() => forceBidEffect?.OnEndEffectEvent.Add(OnEndEffect);

    public void SetState(bool autoBidding)
    {
        Face = bidButtonSprites[autoBidding ? BidButtonState.AUTO_PRESSED : BidButtonState.NORMAL_UNPRESSED];
        PressedFace = bidButtonSprites[autoBidding ? BidButtonState.AUTO_PRESSED : BidButtonState.NORMAL_PRESSED];
        (isAutomatic, isHeld, isDear) = (autoBidding, false, false);
        ShowHint();
        SetStanding(IsLeading, IsCalling);
    }

    /// <summary>Whoever lets the game bid may still have his finger on the button, and it may have gone beyond what he has reckoned with.</summary>
    public void SetBidding(bool isHeld, bool isDear)
    {
        if (!isAutomatic || (this.isHeld, this.isDear) == (isHeld, isDear))
            return;
        (this.isHeld, this.isDear) = (isHeld, isDear);
        ShowHint();
    }

    /// <param name="share">Of the time after which the game bids by itself; 0 while nobody holds the button.</param>
    public void ShowHold(float share)
    {
        holdRing.Object.Parent!.SetActive(share > LeastHold);
        holdRing.Fill = share;
    }

    void ShowHint()
    {
        holderText.Localized(new(Texts.Auction, !isAutomatic ? HOLD_TEXT : isDear ? DearText : isHeld ? LetGoText : CANCEL_TEXT));
        holderGroup.Get<Shape>()!.Style = isDear ? Theme.Badge : Theme.Pill;
    }

    /// <summary>For a moment it answers whoever has stopped it.</summary>
    public void SayStopped()
    {
        holderText.Localized(new(Texts.Auction, StoppedText));
        CallLater(StoppedSeconds, ShowHint);
    }

    public void SetStanding(bool isLeading, bool isCalling)
    {
        (IsLeading, IsCalling) = (isLeading, isCalling);
        labelText.Localized(new(Texts.Auction, isAutomatic ? StopText : isLeading ? LeadsText : isCalling ? CallsText : BidText));
        button.Look!(button.State);
    }

    /// <summary>Dresses the button, which has already taken the usual look of this state.</summary>
    public void Show(ControlState state)
    {
        if (state != ControlState.Off)
            image.Style = state == ControlState.Pressed ? PressedFace : Face;
        else if (IsLeading)
            image.Style = leadingFace;
    }

    public void SetEnableAutoBid(bool enabled) => holderGroup.SetActive(enabled);

    /// <summary>Lets nothing be touched but this button, and waits until it was.</summary>
    /// <param name="isLed">The player is still led; else he decides for himself.</param>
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
