namespace Vantor.UI;

/// <summary>The page with the results of an auction: all bidders on a podium, each with a portrait, a title and the profit.</summary>
public partial class AuctionResultsView : Component
{
    const string DoTransitions = "DoTransitions";

    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();

    /// <summary>The sounds for the player's result: one for a loss, one for each profit range, and a last one for a player with a positive title.</summary>
    public List<PlayAudioData> openingSound = [];

    /// <summary>The panels of the bidders: first the rivals by their index, then the player.</summary>
    public List<AuctionResultDetails> bidderResultDetails = [];

    /// <summary>The parent of the rivals' panels. It is hidden after a big-five auction.</summary>
    public CanvasGroup botGroup = null!;
    public AnchoredRect playerGroup = null!;
    public Confetti confetti = null!;
    public SceneObject continueButton = null!;

    /// <summary>The parts that appear first: the background, the title and the bidders.</summary>
    public BaseTransition[] preTransitions = [];

    /// <summary>The transitions that show each bidder's profit and title. They start after the bidders' panels have appeared.</summary>
    public BaseTransition[] transitions = [];

    public bool finishedAnimations { get; private set; }

    /// <summary>True once the player has left the page, so that another tap doesn't add the experience again.</summary>
    bool hasLeftPage;

    RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;

    public async Task FillView()
    {
        finishedAnimations = hasLeftPage = false;
        var isCelebrated = Gameplay.selectedAuction.gameplayType == GameplayType.BIG_5 && Gameplay.auctionUnitModels[0].IsOwnedByPlayer();
        continueButton.SetActive(!isCelebrated);
        if (isCelebrated)
        {
            // skips the page with the results, because the won item was already presented together with the gained experience
            StartRoutine(DoTransitions, SkipPage());
            return;
        }

        ShowRivals(Gameplay.selectedAuction.gameplayType != GameplayType.BIG_5);
        foreach (var (index, panel) in bidderResultDetails.Index())
            panel.Fill(index);
        FillTags();
        ShowRanks();
        await Task.WhenAll(bidderResultDetails.Select(static panel => panel.PostFill()));
        if (IsDestroyed)
            return;

        var own = bidderResultDetails[^1].bidderData;
        Send(new TriggerAudio(openingSound[own.hasPositiveTag ? openingSound.Count - 1 : Math.Min(own.profitIndex + 1, openingSound.Count - 1)]));
        StartRoutine(DoTransitions, RevealResults());
    }

    IEnumerator SkipPage()
    {
        yield return WaitEndOfFrame.Instance;
        finishedAnimations = true;
        Continue();
    }

    void ShowRivals(bool areShown)
    {
        botGroup.Alpha = areShown ? 1 : 0;
        if (areShown)
            return;

        playerGroup.AnchorMin = playerGroup.AnchorMax = new(0.5f, playerGroup.AnchorMin.Y);
        playerGroup.AnchoredPosition = playerGroup.AnchoredPosition with { X = 0 };
    }

    /// <summary>Gives each title to the best bidder in its category. A bidder with several titles shows only the first one.</summary>
    void FillTags()
    {
        var leaders = new Dictionary<AuctionResultsTag, AuctionResultBidderData>();
        foreach (var bidder in bidderResultDetails.Select(static panel => panel.bidderData))
        {
            Lead(AuctionResultsTag.COLLECTION_HUNTER, bidder, static data => data.amountOfCollectionItems);
            if (Lead(AuctionResultsTag.BEST_PROFITER, bidder, static data => data.profit))
                foreach (var panel in bidderResultDetails)
                    panel.bidderData.isBestProfiter = panel.bidderData == bidder;
            Lead(AuctionResultsTag.AUTOMOBILE_STAR, bidder, static data => data.GetAutomobileScore());
            Lead(AuctionResultsTag.DUSTMAN, bidder, static data => data.amountOfTrashItems);
            Lead(AuctionResultsTag.KICKED, bidder, static data => data.amountOfKicksReceived);
        }

        foreach (var panel in bidderResultDetails)
        {
            var shownTag = AuctionResultsTag.NONE;
            for (var tag = AuctionResultsTag.COLLECTION_HUNTER; tag < AuctionResultsTag.LENGTH && shownTag == AuctionResultsTag.NONE; tag++)
                if (leaders.GetValueOrDefault(tag) == panel.bidderData)
                    shownTag = tag;
            panel.FillTag(shownTag);
        }

        bool Lead(AuctionResultsTag tag, AuctionResultBidderData bidder, Func<AuctionResultBidderData, float> score)
        {
            if (score(bidder) <= 0 || leaders.TryGetValue(tag, out var leader) && score(bidder) < score(leader))
                return false;
            leaders[tag] = bidder;
            return true;
        }
    }

    IEnumerator RevealResults()
    {
        Array.ForEach(preTransitions, static transition => transition.DoTween(true));
        yield return new WaitSeconds(0.3f);
        Array.ForEach(transitions, static transition => transition.DoTween(true));
        if (bidderResultDetails[^1].bidderData.isBestProfiter)
            confetti.Play();
        yield return new WaitSeconds(2);
        finishedAnimations = true;
    }

    /// <summary>Ends the animation and shows everything. If the animation is already over, leaves the page.</summary>
    public void Continue()
    {
        if (!finishedAnimations)
        {
            StopRoutine(DoTransitions);
            SetTransitions(false, instant: true);
            SetTransitions(true, instant: true);
            finishedAnimations = true;
            return;
        }

        if (hasLeftPage)
            return;

        hasLeftPage = true;
        runtimePlayerStatus.Value.Data.AddTemporaryExperience(Gameplay.gainedExperience);
        Send(new OnGameplayResultsFinished());
    }

    public void SetPageOn() => SetTransitions(true, instant: false);

    public void SetPageOff() => SetTransitions(false, instant: false);

    public void ExitView() => SetPageOff();

    public void SetTransitions(bool doEnable, bool instant)
    {
        foreach (var group in doEnable ? (BaseTransition[][])[preTransitions, transitions] : [transitions, preTransitions])
            foreach (var transition in group)
                if (instant)
                    transition.SetState(doEnable);
                else
                    transition.DoTween(doEnable);
    }
}
