namespace Vantor.FleaMarket;

/// <summary>Shows the owner's answer to an offer. After a moment's thought he shakes hands and hands over his goods, or he refuses.</summary>
public sealed class TryRewardOfferView : Component
{
    const string DONE_DEAL_DIALOG = "done_deal_dialog", FAILED_PROPOSAL_DIALOG = "failed_proposal_dialog", ANOTHER_CHANCE_DIALOG = "another_chance_dialog";
    const float Shaking = 0.9f, Admired = 1.7f, Refused = 2.6f;

    public float timeSupriseAnimation = 1.5f;

    /// <summary>Blocks all other touches while the answer is shown. A tap on it skips the current pause.</summary>
    public SceneObject veil = null!;

    bool isSkipped;

    public bool IsOpen { get; private set; }

    public static TryRewardOfferView Build(SceneObject home)
    {
        var veil = home.Child("answer").Filling();
        veil.Add<Shape>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        var button = veil.Add<Button>();
        veil.SetActive(false);
        return home.Add<TryRewardOfferView>(view =>
        {
            view.veil = veil;
            button.Clicked.Add(() => view.isSkipped = true);
        });
    }

    public async Task Fill(FleaMarketSlot slot, Stall stall, BargainState bargainResult, FleaMarketBagainOfferData[] rewards)
    {
        IsOpen = true;
        veil.SetActive(true);
        slot.fleaMarketBuildingMenu.slotsShown.DoTween(false);
        try
        {
            stall.Feel(ExpressionType.THOUGHTFUL);
            slot.balloon.DoTween(false);
            HelperCore.TriggerAudio("flea_ponder");
            await Pause(timeSupriseAnimation);
            if (IsDestroyed)
                return;
            if (bargainResult == BargainState.SUCCESS)
                await Succeed(slot, stall);
            else
                await Fail(slot, stall, bargainResult == BargainState.CONSIDERING && slot.HasAnotherChance());
        }
        finally
        {
            IsOpen = false;
        }
        if (!IsDestroyed)
            Close(slot);
    }

    async Task Succeed(FleaMarketSlot slot, Stall stall)
    {
        Speak(slot, DONE_DEAL_DIALOG);
        stall.Feel(ExpressionType.HAPPY);
        stall.ShakeHands(Shaking);
        HelperCore.TriggerAudio("flea_deal");
        await Pause(Shaking);
        if (IsDestroyed)
            return;
        var from = stall.scales.WaresPan.Position;
        stall.scales.HandOver();
        await Pause(Admired / 2);
        Send(new TriggerGainsFrom(from));
        Send(new TriggerCheckAndUpdate());
        await Pause(Admired / 2);
    }

    async Task Fail(FleaMarketSlot slot, Stall stall, bool hasAnotherChance)
    {
        Speak(slot, hasAnotherChance ? ANOTHER_CHANCE_DIALOG : FAILED_PROPOSAL_DIALOG);
        HelperCore.TriggerAudio("flea_no");
        if (hasAnotherChance)
            stall.Feel(ExpressionType.THOUGHTFUL);
        else
        {
            stall.Feel(ExpressionType.ANGRY);
            stall.TurnAway();
        }
        await Pause(Refused);
    }

    static void Speak(FleaMarketSlot slot, string key)
    {
        slot.Say(key);
        slot.balloon.DoTween(true);
    }

    /// <summary>Waits for the given time, or until the player taps.</summary>
    async Task Pause(float seconds)
    {
        isSkipped = false;
        for (var end = World.Time.Now + seconds; World.Time.Now < end && !isSkipped && !IsDestroyed;)
            await Wait.NextFrame();
    }

    /// <summary>Returns to the stall if its offer is still open, otherwise to the lane.</summary>
    void Close(FleaMarketSlot slot)
    {
        veil.SetActive(false);
        Send(new TriggerCheckAndUpdate());
        var menu = slot.fleaMarketBuildingMenu;
        menu.RefreshState(startRefresh: !slot.fleaMarketSlotData.IsOpen);
        if (!slot.fleaMarketSlotData.IsOpen)
            return;
        menu.slotsShown.DoTween(true);
        slot.balloon.DoTween(true);
        slot.Refresh(true);
    }
}
