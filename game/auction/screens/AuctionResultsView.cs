namespace Vantor.UI;

/// <summary>Shows the result of an auction: all bidders on a podium, each with a portrait, a title and the profit.</summary>
public partial class AuctionResultsView : Component
{
    const string DoTransitions = "DoTransitions";

    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();

    /// <summary>The sounds for the player's result, one for each profit range from the worst on. The last one is for a player with a title.</summary>
    public List<PlayAudioData> openingSound = [];

    /// <summary>The panels of the rivals, in the order of their indexes, then the player's.</summary>
    public List<AuctionResultDetails> bidderResultDetails = [];

    /// <summary>The panels of the rivals. They are hidden after a big-five auction.</summary>
    public CanvasGroup botGroup = null!;
    public Rect playerGroup = null!;
    public Confetti confetti = null!;
    public SceneObject goOnButton = null!;

    /// <summary>The transitions of the first and of the second part of the animation.</summary>
    public BaseTransition[] preTransitions = [], transitions = [];

    public bool finishedAnimations { get; private set; }

    /// <summary>True once the player has gone on, so that another tap doesn't add the experience again.</summary>
    bool hasGoneOn;

    RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;

    public async Task FillView()
    {
        finishedAnimations = hasGoneOn = false;
        var isCelebrated = Gameplay.selectedAuction.gameplayType == GameplayType.BIG_5 && Gameplay.auctionUnitModels[0].IsOwnedByPlayer();
        goOnButton.SetActive(!isCelebrated);
        if (isCelebrated)
        {
            // the item was already presented together with its experience, so this page isn't shown
            StartRoutine(DoTransitions, GoOnAtOnce());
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
        StartRoutine(DoTransitions, Reveal());
    }

    IEnumerator GoOnAtOnce()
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

    /// <summary>Gives each title to the bidder who is the best in its category. A bidder who has several titles shows only the first one.</summary>
    void FillTags()
    {
        var leaders = new Dictionary<AuctionResultsTag, AuctionResultBidderData>();
        foreach (var one in bidderResultDetails.Select(static panel => panel.bidderData))
        {
            Lead(AuctionResultsTag.COLLECTION_HUNTER, one, static data => data.amountOfCollectionItems);
            if (Lead(AuctionResultsTag.BEST_PROFITER, one, static data => data.profit))
                foreach (var panel in bidderResultDetails)
                    panel.bidderData.isBestProfiter = panel.bidderData == one;
            Lead(AuctionResultsTag.AUTOMOBILE_STAR, one, static data => data.GetAutomobileScore());
            Lead(AuctionResultsTag.DUSTMAN, one, static data => data.amountOfTrashItems);
            Lead(AuctionResultsTag.KICKED, one, static data => data.amountOfKicksReceived);
        }
        foreach (var panel in bidderResultDetails)
        {
            var tag = AuctionResultsTag.NONE;
            for (var kind = AuctionResultsTag.COLLECTION_HUNTER; kind < AuctionResultsTag.LENGTH && tag == AuctionResultsTag.NONE; kind++)
                if (leaders.GetValueOrDefault(kind) == panel.bidderData)
                    tag = kind;
            panel.FillTag(tag);
        }

        bool Lead(AuctionResultsTag kind, AuctionResultBidderData one, Func<AuctionResultBidderData, float> score)
        {
            if (score(one) <= 0 || leaders.TryGetValue(kind, out var leader) && score(one) < score(leader))
                return false;
            leaders[kind] = one;
            return true;
        }
    }

    IEnumerator Reveal()
    {
        Array.ForEach(preTransitions, static one => one.DoTween(true));
        yield return new WaitSeconds(0.3f);
        Array.ForEach(transitions, static one => one.DoTween(true));
        if (bidderResultDetails[^1].bidderData.isBestProfiter)
            confetti.Play();
        yield return new WaitSeconds(2);
        finishedAnimations = true;
    }

    /// <summary>The first call shows everything at once, the next one leaves the page.</summary>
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
        if (hasGoneOn)
            return;
        hasGoneOn = true;
        runtimePlayerStatus.Value.Data.AddTemporaryExperience(Gameplay.gainedExperience);
        Send(new OnGameplayResultsFinished());
    }

    public void SetPageOn() => SetTransitions(true, instant: false);

    public void SetPageOff() => SetTransitions(false, instant: false);

    public void ExitView() => SetPageOff();

    public void SetTransitions(bool doEnable, bool instant)
    {
        foreach (var wave in doEnable ? (BaseTransition[][])[preTransitions, transitions] : [transitions, preTransitions])
            foreach (var one in wave)
                if (instant)
                    one.SetState(doEnable);
                else
                    one.DoTween(doEnable);
    }
}
