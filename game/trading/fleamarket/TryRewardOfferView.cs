namespace Vantor.FleaMarket;

/// <summary>Shows how a seller answers an offer: the seller thinks for a moment, then exchanges the goods, or refuses.</summary>
public sealed class TryRewardOfferView : Component
{
    const string DONE_DEAL_DIALOG = "done_deal_dialog", FAILED_PROPOSAL_DIALOG = "failed_proposal_dialog", ANOTHER_CHANCE_DIALOG = "another_chance_dialog";
    const float ReachSeconds = 0.3f, TakeSeconds = 0.55f, RewardSeconds = 0.9f, RefusalSeconds = 1.1f;

    /// <summary>How much larger than usual the received goods appear, and how far below the scales, so that they don't cover the seller's face.</summary>
    const float RewardScale = 1.6f, MetresFromScalesToRewards = 0.6f;

    /// <summary>The time for which the seller thinks about an offer, in seconds.</summary>
    public float timeSupriseAnimation = 0.9f;

    /// <summary>
    /// An invisible area that covers the page while the seller answers an offer. A tap on this area shows the next part of the answer immediately.
    /// </summary>
    public SceneObject tapBlocker = null!;

    /// <summary>True after the player has tapped to see the next part of the answer.</summary>
    bool isSkipped;

    /// <summary>The key of the seller's last words.</summary>
    string lastTextKey = "";

    /// <summary>True while a seller answers an offer.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>
    /// Builds an invisible area over the whole page. It is only active while a seller answers an offer. A tap on it then skips to the next part of the answer.
    /// </summary>
    public static TryRewardOfferView Build(SceneObject parent)
    {
        var tapBlocker = parent.AddChild("answer").FillParent();
        tapBlocker.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        var skipButton = tapBlocker.Add<Button>();
        tapBlocker.SetActive(false);
        return parent.Add<TryRewardOfferView>(view =>
        {
            view.tapBlocker = tapBlocker;
            skipButton.Clicked.Add(() => view.isSkipped = true);
        });
    }

    /// <summary>Shows how the seller answers the player's offer. The task ends when the player can use the page again.</summary>
    public async Task Fill(FleaMarketSlot slot, FleaMarketStall stall, BargainState bargainResult)
    {
        IsOpen = true;
        tapBlocker.SetActive(true);
        slot.fleaMarketBuildingMenu.singleStallTransition.Hide();
        try
        {
            await ShowAnswer(slot, stall, bargainResult);
        }
        finally
        {
            IsOpen = false;
        }

        if (!IsDestroyed)
            EndAnswer(slot);
    }

    /// <summary>Lets the seller think for a moment, and then accept or refuse the offer.</summary>
    async Task ShowAnswer(FleaMarketSlot slot, FleaMarketStall stall, BargainState bargainResult)
    {
        slot.speechBalloon.Hide();

        // a seller whose face already shows the answer doesn't think about the offer again
        var expectedMood = bargainResult == BargainState.SUCCESS ? ExpressionType.HAPPY : ExpressionType.THOUGHTFUL;
        if (stall.SellerMood != expectedMood)
        {
            stall.ShowSellerMood(ExpressionType.THOUGHTFUL);
            HelperCore.TriggerAudio("flea_ponder");
            var thinkingSeconds = timeSupriseAnimation;
            await WaitOrSkip(thinkingSeconds);
            if (IsDestroyed)
                return;
        }

        if (bargainResult == BargainState.SUCCESS)
        {
            await ShowAcceptance(slot, stall);
            return;
        }

        var wasNearlyAccepted = bargainResult == BargainState.CONSIDERING;
        var canTryAgain = wasNearlyAccepted && slot.HasAnotherChance();
        await ShowRefusal(slot, stall, canTryAgain);
    }

    /// <summary>Lets the seller take the player's goods from the scales, and then give the other goods to the player.</summary>
    async Task ShowAcceptance(FleaMarketSlot slot, FleaMarketStall stall)
    {
        ShowSellerText(slot, DONE_DEAL_DIALOG);
        HelperCore.TriggerAudio("flea_deal");
        stall.ReachForScales();
        await WaitOrSkip(ReachSeconds);
        if (IsDestroyed)
            return;

        stall.TakePlayerGoods();
        await WaitOrSkip(TakeSeconds);
        if (IsDestroyed)
            return;

        stall.ShowSellerMood(ExpressionType.HAPPY);
        stall.weighingScales.RemoveTradedGoods();

        // now shows what the player has received. The icons of money and materials fly from the front of the table to the balances
        var frontOfTable = stall.weighingScales.SellerPan.Position - new Vector3(0, MetresFromScalesToRewards, 0);
        Send(new TriggerRewardStartPosition(frontOfTable, scale: RewardScale * TallWindowLayer.GetEnlargement(World.Ui)));
        HelperCore.ApplyDelayedUpdates();
        if (slot.OfferedItemId is { } itemConfigId)
            ShowItemFlight(itemConfigId, stall.weighingScales.SellerPan);

        // the camera stays here until the player has received everything
        var secondsUntilReceived = slot.OfferedItemId is null ? RewardSeconds : BoughtItemFlight.TotalSeconds;
        await WaitOrSkip(secondsUntilReceived);
    }

    /// <summary>Shows the item that the player has received. It flies from the scales to a label with the number of the player's items.</summary>
    void ShowItemFlight(string itemConfigId, SceneObject pan)
    {
        var panOnScreen = World.Cameras.WorldToScreen(pan.Position);
        BoughtItemFlight.Start(layer: Object, itemConfigId, from: new(panOnScreen.X, panOnScreen.Y), PlaceItemCountLabel);
    }

    /// <summary>Places the number of the player's items, to which the item flies, at the top of the screen.</summary>
    static void PlaceItemCountLabel(SceneObject label)
    {
        const float distanceFromTop = 150;
        label.PinAt(Anchor.Top, size: label.Rect!.Size, offset: new(0, -distanceFromTop));

        // the label grows from its middle
        label.Rect!.Pivot = Anchor.Centre;
    }

    /// <summary>Lets the seller refuse the offer.</summary>
    /// <param name="canTryAgain">True if the player can buy another attempt. The seller then says so, and doesn't shake the head.</param>
    async Task ShowRefusal(FleaMarketSlot slot, FleaMarketStall stall, bool canTryAgain)
    {
        ShowSellerText(slot, canTryAgain ? ANOTHER_CHANCE_DIALOG : FAILED_PROPOSAL_DIALOG);
        HelperCore.TriggerAudio("flea_no");
        stall.ShowSellerMood(ExpressionType.THOUGHTFUL);
        if (!canTryAgain)
            stall.ShakeSellersHead();

        await WaitOrSkip(RefusalSeconds);
    }

    /// <summary>Lets the speech balloon appear with new words of the seller.</summary>
    void ShowSellerText(FleaMarketSlot slot, string textKey)
    {
        lastTextKey = textKey;
        slot.ShowSellerText(textKey);

        // the balloon grows again, so that the player notices the new words
        slot.speechBalloon.SetState(false);
        slot.speechBalloon.Show();
    }

    /// <summary>Waits for the given time, or until the player taps.</summary>
    async Task WaitOrSkip(float seconds)
    {
        isSkipped = false;
        var endTime = World.Time.ScaledSeconds + seconds;
        while (World.Time.ScaledSeconds < endTime && !isSkipped && !IsDestroyed)
            await Wait.NextFrame();
    }

    /// <summary>Ends the seller's answer. Shows the stall again if its offer is still open, otherwise the view of all stalls.</summary>
    void EndAnswer(FleaMarketSlot slot)
    {
        tapBlocker.SetActive(false);

        // the player's data must not change on the screen before the seller has answered
        HelperCore.ApplyDelayedUpdates();

        var menu = slot.fleaMarketBuildingMenu;
        if (!slot.fleaMarketSlotData.IsOpen)
        {
            menu.ReturnToAllStalls();
            return;
        }

        menu.UpdateStalls();
        menu.singleStallTransition.Show();
        slot.ContinueBargaining();

        // the seller's answer stays until the player changes the offer
        slot.ShowSellerText(lastTextKey);
    }
}
