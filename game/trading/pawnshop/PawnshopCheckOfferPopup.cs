namespace Vantor.UI;

/// <summary>One offer: who makes it, for what, and how it compares with what the find is worth.</summary>
public partial class PawnshopCheckOfferPopup : Component
{
    const float CountSeconds = 0.7f;

    public Text titleText = null!, offerValueText = null!;
    public UICharacter character = null!;
    public ItemCell itemCell = null!;

    /// <summary>Takes the colour of a gain or of a loss.</summary>
    public Graphic balloonOffer = null!;
    public Colour positiveColor = Colour.Lerp(Colour.White, Theme.Raised, 0.5f), negativeColor = Colour.Lerp(Colour.White, Theme.Lowered, 0.45f);
    public CostButtonUI hurryUpButton = null!;
    public AdButton hurryUpAdButton = null!;
    public ButtonUI acceptOfferButton = null!;
    public TextIconPercentage diffPercentage = null!;
    public GroupTransition diffTransition = null!;
    public TimerUI offerTimer = null!;
    public GroupTransition transition = null!;

    PawnshopOfferData offer = new();
    float shownValue;

    static RuntimePawnshopData Pawnshop => Containers.Get<RuntimePawnshopScriptable>().Data;

    /// <summary>Shows the offer of the selected place.</summary>
    public void FillMenu()
    {
        if (Pawnshop.selectedSlotPawnshop is not { pawnshopSlotData: { item: { } item, offer: { IsOnTable: true } offer } })
            return;
        SetItem(item);
        SetOffer(offer);
        transition.DoTween(true);
    }

    void SetItem(RuntimeItemData item)
    {
        titleText.Content = item.GetItemName();
        itemCell.SetItem(item).Forget();
    }

    void SetOffer(PawnshopOfferData offer)
    {
        this.offer = offer;
        hurryUpButton.FillCheckTimeHcCostButton(DoHurryUp, StringTables.Get(Texts.Pawnshop, "next_offer"), offer.endTime);
        hurryUpAdButton.FillAdButton(DoHurryUpAd, AdLocations.NextBuyer, StringTables.Get(Texts.Pawnshop, "next_offer"));
        var isBest = Containers.Get<SettingsPawnshopScriptable>().Data.GetBetterOffer(offer) is null;
        hurryUpButton.Object.SetActive(!isBest);
        if (isBest)
            hurryUpAdButton.Object.SetActive(false);
        acceptOfferButton.SetAction(AcceptOffer);
        offerTimer.SetTimer(offer.endTime);
        ShowBuyer(ExpressionType.NEUTRAL);
        Count(offer.value ?? 0);
    }

    void ShowBuyer(ExpressionType face) => character.FillCharacter(Containers.Get<SettingsPawnshopScriptable>().GetCharacterByIndex(offer.character), face).Forget();

    /// <summary>The sum counts up, and then tells how good it is.</summary>
    void Count(int value)
    {
        World.Tweens.Kill(this);
        diffTransition.SetState(false);
        balloonOffer.Tint = Colour.White;
        ShowValue(0);
        this.TweenValue(() => shownValue, value, ShowValue, CountSeconds, unscaled: true).OnEnd = () =>
        {
            var difference = MathF.Round(offer.priceDiff * 100);
            balloonOffer.Tint = difference < 0 ? negativeColor : positiveColor;
            diffPercentage.Set(difference);
            diffTransition.DoTween(difference != 0);
            ShowBuyer(difference < 0 ? ExpressionType.THOUGHTFUL : ExpressionType.HAPPY);
            HelperCore.TriggerAudio(difference < 0 ? AudioList.PAWNSHOP_BAD_OFFER : AudioList.PAWNSHOP_GOOD_OFFER);
        };
    }

    void ShowValue(float value)
    {
        shownValue = value;
        offerValueText.Content = $"<sprite=0> {HelperConvertAndFormat.FormatNumber((int)value)}";
    }

    public bool Shows(PawnshopOfferData offer) => transition.hasEntered && this.offer.offerId == offer.offerId;

    /// <summary>The buyer stays longer than he said.</summary>
    public void ShowTime()
    {
        hurryUpButton.UpdateEndTime(offer.endTime);
        offerTimer.SetTimer(offer.endTime);
    }

    /// <summary>Closes unless its offer is still on the table.</summary>
    public void CheckOffer()
    {
        if (transition.hasEntered && Pawnshop.selectedSlotPawnshop?.GetOfferData()?.offerId != offer.offerId)
            Close();
    }

    public void AcceptOffer()
    {
        Pawnshop.selectedSlotPawnshop?.AcceptOffer(offer);
        Close();
    }

    public void DoHurryUp() => CallNext(slot => slot.HurryUp(hurryUpButton.costsData ?? [])).Forget();

    public void DoHurryUpAd(OnShowAdEnd end) => CallNext(slot => slot.DoAdHurryUp(end)).Forget();

    /// <summary>Sends the buyer away, and shows what the next one offers as soon as he is here.</summary>
    async Task CallNext(Func<SlotPawnshop, Task> hurry)
    {
        var (slot, last) = (Pawnshop.selectedSlotPawnshop, offer.offerId);
        var comes = slot is null ? Task.CompletedTask : hurry(slot);
        Close();
        await comes;
        // the player may have turned to something else meanwhile
        if (slot is { IsDestroyed: false } && Pawnshop.selectedSlotPawnshop is null && slot.GetOfferData() is { IsOnTable: true } next && next.offerId != last)
            slot.OpenCheckOfferPopup();
    }

    public void Close()
    {
        World.Tweens.Kill(this);
        Pawnshop.ResetSelectedSlot();
        character.Dispose();
        offerTimer.StopTimer();
        transition.DoTween(false);
    }

    /// <summary>The player thinks about a price.</summary>
    sealed class Deciding : IQueuePause
    {
        public bool IsOn => World.Current.Scenes.Find<PawnshopCheckOfferPopup>() is { transition.hasEntered: true };
    }
}
