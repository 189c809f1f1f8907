namespace Vantor.UI;

/// <summary>The page with the results of an auction: all bidders on a podium, each with a portrait, a tag and the profit.</summary>
public partial class AuctionResultsView : Component
{
    const string DoTransitions = "DoTransitions";

    /// <summary>How long after the bidders their numbers appear, and how much later the player gets the gained experience. In seconds.</summary>
    const float NumbersDelaySeconds = 0.3f, ExperienceDelaySeconds = 0.5f;

    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatus = new();
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();

    /// <summary>The sounds for the player's result: one for a loss, one for each profit range, and a last one for a player with a positive tag.</summary>
    public List<PlayAudioData> openingSound = [];

    /// <summary>The panels of the bidders: first the rivals by their index, then the player.</summary>
    public List<AuctionResultDetails> bidderResultDetails = [];

    /// <summary>The parent of the rivals' panels. It is hidden after a big-five auction.</summary>
    public CanvasGroup botGroup = null!;
    public AnchoredRect playerGroup = null!;
    public Confetti confetti = null!;
    public SceneObject continueButton = null!;

    public BaseTransition[] preTransitions = [], transitions = [];

    /// <summary>The parts that appear first: the background, the heading and the bidders.</summary>
    BaseTransition[] FirstParts { get => preTransitions; set => preTransitions = value; }

    /// <summary>The parts that appear a moment later: each bidder's numbers and tag.</summary>
    BaseTransition[] LaterParts { get => transitions; set => transitions = value; }

    public bool finishedAnimations { get; private set; }

    /// <summary>True once the player has left the page, so that another tap doesn't end the auction again.</summary>
    bool hasLeftPage;

    /// <summary>True once the player has got the experience for this auction.</summary>
    bool hasGainedExperience;

    RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;

    /// <summary>The player's panel. The player is the last bidder.</summary>
    AuctionResultDetails PlayerPanel => bidderResultDetails[^1];

    AuctionResultBidderData PlayerResult => PlayerPanel.bidderData;

    /// <summary>Calculates the results of all bidders and shows them. Leaves the page at once if the player has won a big-five auction.</summary>
    public async Task FillView()
    {
        finishedAnimations = false;
        hasLeftPage = hasGainedExperience = false;

        // the big-five item is in the first storage unit
        var isBigFiveAuction = Gameplay.selectedAuction.gameplayType == GameplayType.BIG_5;
        var hasWonBigFiveItem = isBigFiveAuction && Gameplay.auctionUnitModels[0].IsOwnedByPlayer();
        continueButton.SetActive(!hasWonBigFiveItem);
        if (hasWonBigFiveItem)
        {
            // another page has already presented the won item and the gained experience
            StartRoutine(name: DoTransitions, steps: SkipPage());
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
        StartRoutine(name: DoTransitions, steps: RevealResults());
    }

    /// <summary>Plays the sound for the player's own result.</summary>
    void PlayOpeningSound()
    {
        // the order of the sounds: for a loss (profit range -1), for each profit range from 0 on, and for a positive tag
        var soundForTag = openingSound.Count - 1;
        var soundForProfit = Math.Min(PlayerResult.profitIndex + 1, soundForTag);
        var sound = PlayerResult.hasPositiveTag ? soundForTag : soundForProfit;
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
        if (!areShown)
            MovePlayerToMiddle();
    }

    /// <summary>Moves the player's panel sideways to the middle of the screen. Its height stays the same.</summary>
    void MovePlayerToMiddle()
    {
        var middle = playerGroup.AnchorMin with { X = 0.5f };
        playerGroup.AnchorMin = middle;
        playerGroup.AnchorMax = middle;
        playerGroup.AnchoredPosition = playerGroup.AnchoredPosition with { X = 0 };
    }

    /// <summary>Gives each tag to the best bidder in its category. A bidder with several tags shows only the first one.</summary>
    void FillTags()
    {
        // a tag has no holder if no bidder has a score above 0 in its category
        var bestProfiter = FindBestBidder(static bidder => bidder.profit);
        (AuctionResultsTag Tag, AuctionResultBidderData? Holder)[] tagHolders =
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

            var ownTags = tagHolders.Where(entry => entry.Holder == bidder).Select(static entry => entry.Tag);
            panel.FillTag(ownTags.FirstOrDefault(AuctionResultsTag.NONE));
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

    /// <summary>Shows the bidders, a moment later their profits and tags, and then what the player has gained.</summary>
    IEnumerator RevealResults()
    {
        Array.ForEach(FirstParts, static part => part.Show());
        yield return new WaitSeconds(NumbersDelaySeconds);

        Array.ForEach(LaterParts, static part => part.Show());
        if (PlayerResult.isBestProfiter)
            confetti.Play();
        yield return new WaitSeconds(ExperienceDelaySeconds);

        GainExperience();

        // until then, a tap on the button only ends the animation. Afterwards it leaves the page
        yield return new WaitSeconds(1.5f);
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
        GainExperience();
        finishedAnimations = true;
    }

    void LeavePage()
    {
        hasLeftPage = true;
        GainExperience();
        Send(new OnGameplayResultsFinished());
    }

    /// <summary>Gives the player the experience for this auction, unless this has already happened.</summary>
    void GainExperience()
    {
        if (hasGainedExperience)
            return;

        hasGainedExperience = true;

        // this page doesn't appear if the player has won a big-five auction. The experience then comes from the button that the player has tapped before
        var isPageVisible = continueButton.IsActiveSelf;
        if (isPageVisible)
            Send(new TriggerNextRewardScreenPosition(GetPositionAbovePlayer()));
        runtimePlayerStatus.Value.Data.AddTemporaryExperience(Gameplay.gainedExperience);
    }

    /// <summary>Returns the position just above the player's tag, where the gained experience covers nothing. In pixels.</summary>
    Vector2 GetPositionAbovePlayer()
    {
        const float distanceInTagHeights = 1.7f;
        var tag = PlayerPanel.tagGroup.Rect!.WorldBounds;
        return tag.Centre + new Vector2(0, distanceInTagHeights * tag.Size.Y);
    }

    public void SetPageOn() => SetTransitions(doEnable: true, instant: false);

    public void SetPageOff() => SetTransitions(doEnable: false, instant: false);

    public void ExitView() => SetPageOff();

    /// <summary>Shows or hides all parts of the page at the same time.</summary>
    /// <param name="instant">True to leave out the animations.</param>
    public void SetTransitions(bool doEnable, bool instant)
    {
        // the parts are hidden in the opposite order
        var parts = doEnable ? FirstParts.Concat(LaterParts) : LaterParts.Concat(FirstParts);
        foreach (var part in parts)
        {
            if (instant)
                part.SetState(doEnable);
            else
                part.DoTween(doEnable);
        }
    }
}
