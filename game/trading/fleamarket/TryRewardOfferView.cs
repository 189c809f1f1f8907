namespace Vantor.FleaMarket;

/// <summary>Shows how a stall's owner answers an offer: the owner thinks for a moment, then shakes hands and gives the goods, or refuses.</summary>
public sealed class TryRewardOfferView : Component
{
    const string DONE_DEAL_DIALOG = "done_deal_dialog", FAILED_PROPOSAL_DIALOG = "failed_proposal_dialog", ANOTHER_CHANCE_DIALOG = "another_chance_dialog";
    const float HandshakeSeconds = 0.9f, RewardSeconds = 1.7f, RefusalSeconds = 2.6f;

    public float timeSupriseAnimation = 1.5f;

    /// <summary>
    /// An invisible area that covers the page while the stall's owner answers an offer. A tap on this area shows the next part of the answer immediately.
    /// </summary>
    public SceneObject tapBlocker = null!;

    bool isSkipped;

    public bool IsOpen { get; private set; }

    public static TryRewardOfferView Build(SceneObject parent)
    {
        var blocker = parent.AddChild("answer").FillParent();
        blocker.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        var button = blocker.Add<Button>();
        blocker.SetActive(false);
        return parent.Add<TryRewardOfferView>(view =>
        {
            view.tapBlocker = blocker;
            button.Clicked.Add(() => view.isSkipped = true);
        });
    }

    public async Task Fill(FleaMarketSlot slot, FleaMarketStall stall, BargainState bargainResult, FleaMarketBagainOfferData[] rewards)
    {
        IsOpen = true;
        tapBlocker.SetActive(true);
        slot.fleaMarketBuildingMenu.slotsTransition.DoTween(false);
        try
        {
            stall.ShowOwnerMood(ExpressionType.THOUGHTFUL);
            slot.balloon.DoTween(false);
            HelperCore.TriggerAudio("flea_ponder");
            await WaitOrSkip(timeSupriseAnimation);
            if (IsDestroyed)
                return;

            if (bargainResult == BargainState.SUCCESS)
                await ShowAcceptance(slot, stall);
            else
                await ShowRefusal(slot, stall, bargainResult == BargainState.CONSIDERING && slot.HasAnotherChance());
        }
        finally
        {
            IsOpen = false;
        }

        if (!IsDestroyed)
            Close(slot);
    }

    async Task ShowAcceptance(FleaMarketSlot slot, FleaMarketStall stall)
    {
        ShowOwnerText(slot, DONE_DEAL_DIALOG);
        stall.ShowOwnerMood(ExpressionType.HAPPY);
        stall.PlayHandshake(HandshakeSeconds);
        HelperCore.TriggerAudio("flea_deal");
        await WaitOrSkip(HandshakeSeconds);
        if (IsDestroyed)
            return;

        var from = stall.weighingScales.StallOwnerPan.Position;
        stall.weighingScales.AnimateGoodsToPlayer();
        await WaitOrSkip(RewardSeconds / 2);
        Send(new TriggerRewardStartPosition(from));
        Send(new TriggerCheckAndUpdate());
        await WaitOrSkip(RewardSeconds / 2);
    }

    async Task ShowRefusal(FleaMarketSlot slot, FleaMarketStall stall, bool hasAnotherChance)
    {
        ShowOwnerText(slot, hasAnotherChance ? ANOTHER_CHANCE_DIALOG : FAILED_PROPOSAL_DIALOG);
        HelperCore.TriggerAudio("flea_no");
        if (hasAnotherChance)
            stall.ShowOwnerMood(ExpressionType.THOUGHTFUL);
        else
        {
            stall.ShowOwnerMood(ExpressionType.ANGRY);
            stall.TurnOwnerAway();
        }

        await WaitOrSkip(RefusalSeconds);
    }

    static void ShowOwnerText(FleaMarketSlot slot, string key)
    {
        slot.ShowOwnerText(key);
        slot.balloon.DoTween(true);
    }

    /// <summary>Waits for the given time, or until the player taps.</summary>
    async Task WaitOrSkip(float seconds)
    {
        isSkipped = false;
        for (var end = World.Time.ScaledSeconds + seconds; World.Time.ScaledSeconds < end && !isSkipped && !IsDestroyed;)
            await Wait.NextFrame();
    }

    /// <summary>Ends the answer of the stall's owner. Shows the stall again if its offer is still open, otherwise the view of all stalls.</summary>
    void Close(FleaMarketSlot slot)
    {
        tapBlocker.SetActive(false);
        Send(new TriggerCheckAndUpdate());
        var menu = slot.fleaMarketBuildingMenu;
        menu.RefreshState(startRefresh: !slot.fleaMarketSlotData.IsOpen);
        if (!slot.fleaMarketSlotData.IsOpen)
            return;

        menu.slotsTransition.DoTween(true);
        slot.balloon.DoTween(true);
        slot.Refresh(true);
    }
}
