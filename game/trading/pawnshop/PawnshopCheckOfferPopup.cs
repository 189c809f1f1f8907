namespace Vantor.UI;

/// <summary>The popup for one offer: shows the buyer, the offered price, and how much it differs from the item's value.</summary>
public partial class PawnshopCheckOfferPopup : Component
{
    const float CountSeconds = 0.7f, TapBlockSeconds = 0.4f;

    public Text titleText = null!, offerValueText = null!;
    public UICharacter character = null!;
    public ItemCell itemCell = null!;

    /// <summary>Background of the offered price. Its colour shows whether the price is above or below the item's value.</summary>
    public Graphic balloonOffer = null!;
    public Colour positiveColor = Colour.Lerp(Colour.White, Theme.GainColour, 0.5f), negativeColor = Colour.Lerp(Colour.White, Theme.LossColour, 0.45f);
    public CostButtonUI hurryUpButton = null!;
    public AdButton hurryUpAdButton = null!;
    public ButtonUI acceptOfferButton = null!;
    public TextIconPercentage diffPercentage = null!;
    public GroupTransition priceDifferenceTransition = null!;
    public TimerUI offerTimer = null!;
    public GroupTransition transition = null!;

    /// <summary>The offer that the popup shows, or the last one that it has shown.</summary>
    PawnshopOfferData offer = new();

    /// <summary>The price that is displayed while it counts up.</summary>
    float shownPrice;

    /// <summary>The popup's window, and the distance from its place to the buyer's head in units of the layout.</summary>
    SceneObject panel = null!;
    ScaleTransition panelGrowth = null!;
    Vector2 offsetToBuyer;

    /// <summary>Opens the popup and shows the buyer's offer for the item in the selected pawnshop slot.</summary>
    public void FillMenu()
    {
        var slot = GameData.Pawnshop.selectedSlotPawnshop;
        var slotData = slot?.pawnshopSlotData;
        if (slotData?.item is null || slotData.offer is not { HasBuyer: true })
            return;

        var buyerPixel = World.Cameras.WorldToScreen(slot!.counterSlot.BuyerHeadPosition);
        offsetToBuyer = (new Vector2(buyerPixel.X, buyerPixel.Y) - Rect.WorldBounds.Centre) / Object.WorldScale.X;
        SetItem(slotData.item);
        SetOffer(slotData.offer);
        transition.Show();

        // ignores taps for a moment, because a quick second tap would sell the item before the player can read the price
        TapShield.CoverArea(Rect.WorldBounds, TapBlockSeconds);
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

    void SetOffer(PawnshopOfferData offer)
    {
        this.offer = offer;
        FillNextOfferButtons();
        acceptOfferButton.SetAction(AcceptOffer);
        offerTimer.SetTimer(offer.endTime);
        ShowBuyer(ExpressionType.NEUTRAL);
        AnimatePrice(offer.value ?? 0);
    }

    /// <summary>
    /// Fills the buttons that call the next buyer for gems or an ad. Hides both if the next buyer can't make a better offer, and in the pawnshop's tutorial.
    /// </summary>
    void FillNextOfferButtons()
    {
        var buttonText = StringTables.Get(TextTables.Pawnshop, "next_offer");
        hurryUpButton.FillCheckTimeHcCostButton(DoHurryUp, buttonText, offer.endTime);
        hurryUpAdButton.FillAdButton(DoHurryUpAd, AdLocationIds.NextBuyer, buttonText);

        // the tutorial's hand, which points at the button for selling, then has space below it, and doesn't cover the buyer
        var isInTutorial = HelperCore.CheckTutorial(TutorialStageType.Pawnshop);
        var canCallNextBuyer = !isInTutorial && GameData.Get<SettingsPawnshopScriptable>().Data.FindBetterOffer(offer) is not null;
        hurryUpButton.Object.SetActive(canCallNextBuyer);

        // FillAdButton has already shown the ad button if there are ads
        if (!canCallNextBuyer)
            hurryUpAdButton.Object.SetActive(false);
    }

    void ShowBuyer(ExpressionType face) =>
        character.FillCharacter(GameData.Get<SettingsPawnshopScriptable>().GetCharacterByIndex(offer.character), face).Forget();

    /// <summary>Counts the price up from 0, then shows how much it differs from the item's value.</summary>
    void AnimatePrice(int value)
    {
        World.Tweens.Kill(this);
        priceDifferenceTransition.SetState(false);
        balloonOffer.Tint = Colour.White;
        ShowPrice(0);
        this.TweenValue(() => shownPrice, value, ShowPrice, CountSeconds, unscaled: true).OnEnd = ShowPriceDifference;
    }

    /// <summary>Shows by how many percent the offered price is above or below the item's value, and how the buyer feels about it.</summary>
    void ShowPriceDifference()
    {
        var percentage = MathF.Round(offer.priceDiff * 100);
        diffPercentage.Set(percentage);
        priceDifferenceTransition.DoTween(percentage != 0);

        var isBelowValue = percentage < 0;
        balloonOffer.Tint = isBelowValue ? negativeColor : positiveColor;
        ShowBuyer(isBelowValue ? ExpressionType.THOUGHTFUL : ExpressionType.HAPPY);
        HelperCore.TriggerAudio(isBelowValue ? AudioList.PAWNSHOP_BAD_OFFER : AudioList.PAWNSHOP_GOOD_OFFER);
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
        if (transition.hasEntered && currentOfferId != offer.offerId)
            Close();
    }

    public void AcceptOffer()
    {
        GameData.Pawnshop.selectedSlotPawnshop?.AcceptOffer(offer);
        Close();
    }

    public void DoHurryUp() => SkipToNextOffer(slot => slot.HurryUp(hurryUpButton.costsData ?? [])).Forget();

    public void DoHurryUpAd(OnShowAdEnd end) => SkipToNextOffer(slot => slot.DoAdHurryUp(end)).Forget();

    /// <summary>Rejects the shown offer. Opens the popup again when the next buyer has come.</summary>
    async Task SkipToNextOffer(Func<SlotPawnshop, Task> requestNextOffer)
    {
        var slot = GameData.Pawnshop.selectedSlotPawnshop;
        if (slot is null)
        {
            Close();
            return;
        }

        // the popup is closed while the server sends the next buyer
        var rejectedOfferId = offer.offerId;
        var nextOfferTask = requestNextOffer(slot);
        Close();
        await nextOfferTask;

        // Close has deselected the slot. If a slot is selected again, the player has opened its popup in the meantime
        var hasSelectedSlotAgain = GameData.Pawnshop.selectedSlotPawnshop is not null;
        if (slot.IsDestroyed || hasSelectedSlotAgain)
            return;

        var hasNextBuyer = slot.GetOfferData() is { HasBuyer: true } nextOffer && nextOffer.offerId != rejectedOfferId;
        if (hasNextBuyer)
            slot.OpenCheckOfferPopup();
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
