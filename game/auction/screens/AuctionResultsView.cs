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

    /// <summary>Calculates the results of all bidders and shows them. Leaves the page at once if the player has won a big-five auction.</summary>
    public async Task FillView()
    {
        finishedAnimations = false;
        hasLeftPage = false;

        // the big-five item is in the first storage unit
        var isBigFiveAuction = Gameplay.selectedAuction.gameplayType == GameplayType.BIG_5;
        var hasWonBigFiveItem = isBigFiveAuction && Gameplay.auctionUnitModels[0].IsOwnedByPlayer();
        continueButton.SetActive(!hasWonBigFiveItem);
        if (hasWonBigFiveItem)
        {
            // another page has already presented the won item and the gained experience
            StartRoutine(DoTransitions, SkipPage());
            return;
        }

        ShowRivals(areShown: !isBigFiveAuction);
        foreach (var (index, panel) in bidderResultDetails.Index())
            panel.Fill(index);
        FillTags();
        ShowRanks();

        // waits until the portraits of all bidders are loaded
        await Task.WhenAll(bidderResultDetails.Select(static panel => panel.PostFill()));
        if (IsDestroyed)
            return;

        PlayOpeningSound();
        StartRoutine(DoTransitions, RevealResults());
    }

    /// <summary>Plays the sound for the player's own result.</summary>
    void PlayOpeningSound()
    {
        var playerResult = bidderResultDetails[^1].bidderData;
        var lastSound = openingSound.Count - 1;

        // the first sound is for a loss, for which the profit range is -1
        var profitSound = Math.Min(playerResult.profitIndex + 1, lastSound);

        // the last sound is for a player with a positive title, whatever the profit is
        var sound = playerResult.hasPositiveTag ? lastSound : profitSound;
        Send(new TriggerAudio(openingSound[sound]));
    }

    /// <summary>Leaves the page at the end of this frame, as if the player had seen it.</summary>
    IEnumerator SkipPage()
    {
        yield return WaitEndOfFrame.Instance;
        finishedAnimations = true;
        Continue();
    }

    /// <summary>Shows or hides the rivals. Without them, the player stands in the middle.</summary>
    void ShowRivals(bool areShown)
    {
        botGroup.Alpha = areShown ? 1 : 0;
        if (areShown)
            return;

        // moves the player sideways, but neither up nor down
        var middle = playerGroup.AnchorMin with { X = 0.5f };
        playerGroup.AnchorMin = middle;
        playerGroup.AnchorMax = middle;
        playerGroup.AnchoredPosition = playerGroup.AnchoredPosition with { X = 0 };
    }

    /// <summary>Gives each title to the best bidder in its category. A bidder with several titles shows only the first one.</summary>
    void FillTags()
    {
        // a title has no holder if no bidder has a score above 0 in its category
        var bestProfiter = FindBestBidder(static bidder => bidder.profit);
        (AuctionResultsTag Tag, AuctionResultBidderData? Holder)[] titles =
        [
            (AuctionResultsTag.COLLECTION_HUNTER, FindBestBidder(static bidder => bidder.amountOfCollectionItems)),
            (AuctionResultsTag.BEST_PROFITER, bestProfiter),
            (AuctionResultsTag.AUTOMOBILE_STAR, FindBestBidder(static bidder => bidder.GetAutomobileScore())),
            (AuctionResultsTag.DUSTMAN, FindBestBidder(static bidder => bidder.amountOfTrashItems)),
            (AuctionResultsTag.KICKED, FindBestBidder(static bidder => bidder.amountOfKicksReceived)),
        ];

        foreach (var panel in bidderResultDetails)
        {
            var bidder = panel.bidderData;
            bidder.isBestProfiter = bidder == bestProfiter;

            var ownTitles = titles.Where(title => title.Holder == bidder).Select(static title => title.Tag);
            panel.FillTag(ownTitles.FirstOrDefault(AuctionResultsTag.NONE));
        }
    }

    /// <summary>Returns the bidder with the highest score, or null if no score is above 0. If several bidders have it, returns the last one: the player comes
    /// after the rivals.</summary>
    AuctionResultBidderData? FindBestBidder(Func<AuctionResultBidderData, float> getScore)
    {
        AuctionResultBidderData? bestBidder = null;
        var bestScore = 0f;
        foreach (var panel in bidderResultDetails)
        {
            var score = getScore(panel.bidderData);
            if (score > 0 && score >= bestScore)
            {
                bestBidder = panel.bidderData;
                bestScore = score;
            }
        }

        return bestBidder;
    }

    /// <summary>Shows the bidders, and a moment later their profits and titles.</summary>
    IEnumerator RevealResults()
    {
        // the background, the title and the bidders
        Array.ForEach(preTransitions, static transition => transition.Show());
        yield return new WaitSeconds(0.3f);

        // the bidders' profits and titles
        Array.ForEach(transitions, static transition => transition.Show());
        var playerResult = bidderResultDetails[^1].bidderData;
        if (playerResult.isBestProfiter)
            confetti.Play();

        // until then, a tap on the button only ends the animation. Afterwards it leaves the page
        yield return new WaitSeconds(2);
        finishedAnimations = true;
    }

    /// <summary>Ends the animation and shows everything. If the animation is already over, leaves the page.</summary>
    public void Continue()
    {
        if (!finishedAnimations)
            ShowEverythingAtOnce();
        else if (!hasLeftPage)
            LeavePage();
    }

    void ShowEverythingAtOnce()
    {
        StopRoutine(DoTransitions);

        // hides all parts first, because those that are still appearing would otherwise continue their animation
        SetTransitions(doEnable: false, instant: true);
        SetTransitions(doEnable: true, instant: true);
        finishedAnimations = true;
    }

    /// <summary>Gives the player the gained experience, and lets the auction end.</summary>
    void LeavePage()
    {
        hasLeftPage = true;
        runtimePlayerStatus.Value.Data.AddTemporaryExperience(Gameplay.gainedExperience);
        Send(new OnGameplayResultsFinished());
    }

    public void SetPageOn() => SetTransitions(doEnable: true, instant: false);

    public void SetPageOff() => SetTransitions(doEnable: false, instant: false);

    public void ExitView() => SetPageOff();

    /// <summary>Shows or hides all parts of the page at the same time.</summary>
    /// <param name="instant">True to leave out the animations.</param>
    public void SetTransitions(bool doEnable, bool instant)
    {
        // the parts are hidden in the opposite order
        var orderedTransitions = doEnable ? preTransitions.Concat(transitions) : transitions.Concat(preTransitions);
        foreach (var transition in orderedTransitions)
        {
            if (instant)
                transition.SetState(doEnable);
            else
                transition.DoTween(doEnable);
        }
    }
}
