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

    PawnshopOfferData offer = new();
    float shownPrice;

    /// <summary>Opens the popup and shows the buyer's offer for the item in the selected pawnshop slot.</summary>
    public void FillMenu()
    {
        if (GameData.Pawnshop.selectedSlotPawnshop is not { pawnshopSlotData: { item: { } item, offer: { HasBuyer: true } offer } })
            return;

        SetItem(item);
        SetOffer(offer);
        transition.DoTween(true);

        // blocks taps for a moment, because a quick tap by a second finger would sell the item before the player can read the price
        TapShield.CoverArea(Rect.WorldBounds, TapBlockSeconds);
    }

    void SetItem(RuntimeItemData item)
    {
        titleText.Content = item.GetItemName();
        itemCell.SetItem(item).Forget();
    }

    void SetOffer(PawnshopOfferData offer)
    {
        this.offer = offer;
        hurryUpButton.FillCheckTimeHcCostButton(DoHurryUp, StringTables.Get(TextTables.Pawnshop, "next_offer"), offer.endTime);
        hurryUpAdButton.FillAdButton(DoHurryUpAd, AdLocationIds.NextBuyer, StringTables.Get(TextTables.Pawnshop, "next_offer"));
        var isBest = GameData.Get<SettingsPawnshopScriptable>().Data.GetBetterOffer(offer) is null;
        hurryUpButton.Object.SetActive(!isBest);
        if (isBest)
            hurryUpAdButton.Object.SetActive(false);
        acceptOfferButton.SetAction(AcceptOffer);
        offerTimer.SetTimer(offer.endTime);
        ShowBuyer(ExpressionType.NEUTRAL);
        AnimatePrice(offer.value ?? 0);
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
        this.TweenValue(() => shownPrice, value, ShowPrice, CountSeconds, unscaled: true).OnEnd = () =>
        {
            var difference = MathF.Round(offer.priceDiff * 100);
            balloonOffer.Tint = difference < 0 ? negativeColor : positiveColor;
            diffPercentage.Set(difference);
            priceDifferenceTransition.DoTween(difference != 0);
            ShowBuyer(difference < 0 ? ExpressionType.THOUGHTFUL : ExpressionType.HAPPY);
            HelperCore.TriggerAudio(difference < 0 ? AudioList.PAWNSHOP_BAD_OFFER : AudioList.PAWNSHOP_GOOD_OFFER);
        };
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
        if (transition.hasEntered && GameData.Pawnshop.selectedSlotPawnshop?.GetOfferData()?.offerId != offer.offerId)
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
        var rejectedOfferId = offer.offerId;
        var nextOfferTask = slot is null ? Task.CompletedTask : requestNextOffer(slot);
        Close();
        await nextOfferTask;

        // opens the popup only if the player hasn't opened another one in the meantime
        if (slot is { IsDestroyed: false } && GameData.Pawnshop.selectedSlotPawnshop is null
            && slot.GetOfferData() is { HasBuyer: true } next && next.offerId != rejectedOfferId)
            slot.OpenCheckOfferPopup();
    }

    public void Close()
    {
        World.Tweens.Kill(this);
        GameData.Pawnshop.ResetSelectedSlot();
        character.Dispose();
        offerTimer.StopTimer();
        transition.DoTween(false);
    }

    /// <summary>Keeps other pages from opening by themselves while the player is considering an offer.</summary>
    sealed class PawnshopOfferPopupBlocker : IPopupBlocker
    {
        public bool IsActive => World.Current.Scenes.Find<PawnshopCheckOfferPopup>() is { transition.hasEntered: true };
    }
}
