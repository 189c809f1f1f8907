namespace Vantor.UI;

/// <summary>The popup for one offer: shows the buyer, the offered price, and how much it differs from the item's value.</summary>
public partial class PawnshopCheckOfferPopup : Component
{
    const float CountSeconds = 0.7f, TapBlockSeconds = 0.4f;

    /// <summary>How long a buyer's picture takes to leave the panel through its left edge or to come from there, when another buyer comes.</summary>
    const float BuyerChangeSeconds = 0.35f;

    public Text titleText = null!, offerValueText = null!;
    public UICharacter character = null!;
    public ItemCell itemCell = null!;

    /// <summary>Background of the offered price. Its colour shows whether the price is above or below the item's value.</summary>
    public Graphic balloonOffer = null!;
    public Colour positiveColor = Colour.Lerp(Colour.White, Theme.GainColour, 0.5f), negativeColor = Colour.Lerp(Colour.White, Theme.GoldFrame, 0.45f);
    public CostButtonUI hurryUpButton = null!;
    public AdButton hurryUpAdButton = null!;
    public ButtonUI acceptOfferButton = null!;
    public TextIconPercentage diffPercentage = null!;

    /// <summary>The sum by which this buyer offers more than the one whom the player has just rejected. It is only shown after such a raise.</summary>
    public Text raiseText = null!;

    /// <summary>Shows the raise and the difference from the item's value.</summary>
    public GroupTransition priceDifferenceTransition = null!;
    public TimerUI offerTimer = null!;
    public GroupTransition transition = null!;

    /// <summary>The offer that the popup shows, or the last one that it has shown.</summary>
    PawnshopOfferData offer = new();

    /// <summary>How much more this buyer offers than the one whom the player has just rejected. 0 if no buyer was rejected.</summary>
    int raise;

    /// <summary>The price that is displayed while it counts up.</summary>
    float shownPrice;

    /// <summary>The popup's window, and the distance from its place to the buyer's head in units of the layout.</summary>
    SceneObject panel = null!;
    ScaleTransition panelGrowth = null!;
    Vector2 offsetToBuyer;

    /// <summary>True from the moment when the player asks for a better offer until the next buyer has come. The popup covers the counter meanwhile.</summary>
    bool isWaitingForNextBuyer;

    /// <summary>Returns whether the popup covers the counter while the buyer at a slot is replaced by the next one.</summary>
    public bool IsWaitingForNextBuyerAt(SlotPawnshop slot) => isWaitingForNextBuyer && GameData.Pawnshop.selectedSlotPawnshop == slot;

    /// <summary>Opens the popup and shows the buyer's offer for the item in the selected pawnshop slot.</summary>
    public void FillMenu()
    {
        var slot = GameData.Pawnshop.selectedSlotPawnshop;
        var slotData = slot?.pawnshopSlotData;
        if (slotData?.item is null || slotData.offer is not { HasBuyer: true })
            return;

        // the panel grows out of the buyer at the counter
        var buyerOnScreen = World.Cameras.WorldToScreen(slot!.counterSlot.BuyerHeadPosition);
        var pixelsFromCentre = new Vector2(buyerOnScreen.X, buyerOnScreen.Y) - Rect.WorldBounds.Centre;
        var pixelsPerUnit = Object.WorldScale.X;
        offsetToBuyer = pixelsFromCentre / pixelsPerUnit;

        SetItem(slotData.item);
        SetOffer(slotData.offer, priceBefore: 0);
        MoveBuyerPicture(isVisible: true, seconds: 0);
        transition.Show();
        BlockQuickTaps();
    }

    /// <summary>Ignores taps for a moment, because a quick second tap would sell the item before the player can read the price.</summary>
    void BlockQuickTaps() => TapShield.CoverArea(Rect.WorldBounds, TapBlockSeconds);

    /// <summary>Moves the buyer's picture to its place, or out of the panel to the left.</summary>
    void MoveBuyerPicture(bool isVisible, float seconds)
    {
        var buyer = character.Rect;
        var targetX = isVisible ? buyerPlace.X : -BuyerSize;
        World.Tweens.Kill(buyer);
        buyer.TweenValue(() => buyer.AnchoredPosition.X, targetX, x => buyer.AnchoredPosition = buyerPlace with { X = x },
            seconds, isVisible ? Ease.QuadOut : Ease.QuadIn, unscaled: true);
    }

    protected override void OnLateStep() => MoveGrowingPanel();

    /// <summary>Moves the panel away from the buyer while it grows, and back to the buyer while it shrinks.</summary>
    void MoveGrowingPanel()
    {
        var shownFraction = panel.LocalScale.X / panelGrowth.ShownScale.X;
        panel.Rect!.AnchoredPosition = offsetToBuyer * MathF.Max(0, 1 - shownFraction);
    }

    void SetItem(RuntimeItemData item)
    {
        titleText.Content = item.GetItemName();
        itemCell.SetItem(item).Forget();
    }

    /// <summary>Shows an offer. The displayed price counts to that of the offer.</summary>
    /// <param name="priceBefore">The price of the offer that the player has just rejected, where the displayed price begins; 0 if there was none.</param>
    void SetOffer(PawnshopOfferData offer, int priceBefore)
    {
        this.offer = offer;
        var price = offer.value ?? 0;
        var hasRejectedOffer = priceBefore > 0;
        raise = hasRejectedOffer ? price - priceBefore : 0;

        FillNextOfferButtons();
        acceptOfferButton.SetAction(AcceptOffer);
        offerTimer.SetTimer(offer.endTime);
        ShowBuyer(ExpressionType.NEUTRAL);
        AnimatePrice(priceBefore, price);
    }

    /// <summary>
    /// Fills the buttons that call the next buyer for gems or an ad. Hides both if the next buyer can't make a better offer, and in the pawnshop's tutorial.
    /// </summary>
    void FillNextOfferButtons()
    {
        var buttonText = StringTables.Get(TextTables.Pawnshop, "next_offer");
        hurryUpButton.FillCheckTimeHcCostButton(DoHurryUp, buttonText, offer.endTime);
        hurryUpAdButton.FillAdButton(DoHurryUpAd, AdLocationIds.NextBuyer, buttonText);

        // in the tutorial, a hand points from below at the button for selling, and needs the space of these buttons
        var isInTutorial = HelperCore.CheckTutorial(TutorialStageType.Pawnshop);
        var canCallNextBuyer = !isInTutorial && GameData.Get<SettingsPawnshopScriptable>().Data.FindBetterOffer(offer) is not null;
        hurryUpButton.Object.SetActive(canCallNextBuyer);

        // FillAdButton has already hidden the ad button if there are no ads, so this must not show it again
        if (!canCallNextBuyer)
            hurryUpAdButton.Object.SetActive(false);
    }

    void ShowBuyer(ExpressionType face) =>
        character.FillCharacter(GameData.Get<SettingsPawnshopScriptable>().GetCharacterByIndex(offer.character), face).Forget();

    /// <summary>Counts to the offered price, then shows how much it differs from the item's value.</summary>
    void AnimatePrice(int priceBefore, int value)
    {
        World.Tweens.Kill(this);
        priceDifferenceTransition.SetState(false);
        balloonOffer.Tint = Colour.White;
        ShowPrice(priceBefore);
        this.TweenValue(() => shownPrice, value, ShowPrice, CountSeconds, unscaled: true).OnEnd = ShowPriceDifference;
    }

    /// <summary>Shows by how many percent the offered price is above or below the item's value, how much it was raised, and how the buyer feels about it.
    /// </summary>
    void ShowPriceDifference()
    {
        var isRaised = raise > 0;
        var raiseLabel = raiseText.Object.Parent!;
        raiseText.Content = $"+{HelperConvertAndFormat.FormatNumber(raise)}";
        raiseLabel.SetActive(isRaised);

        var percentage = MathF.Round(offer.priceDiff * 100);
        diffPercentage.Set(percentage);
        diffPercentage.Object.SetActive(percentage != 0);
        priceDifferenceTransition.DoTween(isRaised || percentage != 0);

        var isBelowValue = percentage < 0;
        balloonOffer.Tint = isBelowValue ? negativeColor : positiveColor;

        // the player has asked for a better offer and got it, even if it is still below the value
        var isGoodOffer = !isBelowValue || isRaised;
        ShowBuyer(isGoodOffer ? ExpressionType.HAPPY : ExpressionType.THOUGHTFUL);
        HelperCore.TriggerAudio(isGoodOffer ? AudioList.PAWNSHOP_GOOD_OFFER : AudioList.PAWNSHOP_BAD_OFFER);
    }

    void ShowPrice(float value)
    {
        shownPrice = value;
        offerValueText.Content = $"<sprite=0> {HelperConvertAndFormat.FormatNumber((int)value)}";
    }

    public bool IsOfferShown(PawnshopOfferData offer) => transition.hasEntered && this.offer.offerId == offer.offerId;

    /// <summary>Shows the new end time of the offer, after the offer has been extended.</summary>
    public void UpdateTimer()
    {
        hurryUpButton.UpdateEndTime(offer.endTime);
        offerTimer.SetTimer(offer.endTime);
    }

    /// <summary>Closes the popup if its offer no longer exists.</summary>
    public void CloseIfOfferEnded()
    {
        var currentOfferId = GameData.Pawnshop.selectedSlotPawnshop?.GetOfferData()?.offerId;
        if (transition.hasEntered && !isWaitingForNextBuyer && currentOfferId != offer.offerId)
            Close();
    }

    public void AcceptOffer()
    {
        GameData.Pawnshop.selectedSlotPawnshop?.AcceptOffer(offer);
        Close();
    }

    public void DoHurryUp() => SkipToNextOffer(slot => slot.HurryUp(hurryUpButton.costsData ?? [])).Forget();

    public void DoHurryUpAd(OnShowAdEnd end) => SkipToNextOffer(slot => slot.DoAdHurryUp(end)).Forget();

    /// <summary>Rejects the shown offer, and shows the offer of the next buyer when this buyer has come.</summary>
    async Task SkipToNextOffer(Func<SlotPawnshop, Task> requestNextOffer)
    {
        var slot = GameData.Pawnshop.selectedSlotPawnshop;
        if (isWaitingForNextBuyer || slot is null)
            return;

        var rejectedOffer = offer;
        isWaitingForNextBuyer = true;
        try
        {
            // the buyer's picture leaves while the server answers, and has left before the next buyer is shown
            MoveBuyerPicture(isVisible: false, BuyerChangeSeconds);
            var pictureHasLeft = Wait.Seconds(BuyerChangeSeconds);
            await requestNextOffer(slot);
            await pictureHasLeft;
        }
        finally
        {
            isWaitingForNextBuyer = false;
            if (!IsDestroyed)
                ShowNextOffer(slot, rejectedOffer);
        }
    }

    /// <summary>Shows the offer of the next buyer. Closes the popup if no buyer has come.</summary>
    void ShowNextOffer(SlotPawnshop slot, PawnshopOfferData rejectedOffer)
    {
        // the player may have closed the popup in the meantime, or opened it for another slot
        if (GameData.Pawnshop.selectedSlotPawnshop != slot)
            return;

        var nextOffer = slot.GetOfferData();
        var hasNextBuyer = nextOffer is { HasBuyer: true } && nextOffer.offerId != rejectedOffer.offerId;
        if (!hasNextBuyer)
        {
            Close();
            return;
        }

        SetOffer(nextOffer!, priceBefore: rejectedOffer.value ?? 0);
        MoveBuyerPicture(isVisible: true, BuyerChangeSeconds);
        BlockQuickTaps();
    }

    /// <summary>Closes the popup without selling the item. The buyer stays at the counter until the offer ends.</summary>
    void CloseWithoutSale()
    {
        GameData.Pawnshop.selectedSlotPawnshop?.counterSlot.SurpriseBuyer();
        Close();
    }

    public void Close()
    {
        World.Tweens.Kill(this);
        GameData.Pawnshop.ResetSelectedSlot();
        character.Dispose();
        offerTimer.StopTimer();
        transition.Hide();
    }

    /// <summary>Keeps other pages from opening by themselves while the player is considering an offer.</summary>
    sealed class PawnshopOfferPopupBlocker : IPopupBlocker
    {
        public bool IsActive => World.Current.Scenes.Find<PawnshopCheckOfferPopup>() is { transition.hasEntered: true };
    }
}
