namespace Vantor;

/// <summary>Runs the rounds of the price quiz: a door opens, and the player chooses one of four prices.</summary>
public class GuessThePriceGameplayController : GameplayController
{
    const float ReactionSeconds = 0.8f, RightPriceSeconds = 1, LeaveSeconds = 0.55f;

    /// <summary>The pause after the last round, and the seconds until the page with the results hides the last door.</summary>
    const float LastPauseSeconds = 0.3f, HiddenDoorSeconds = 0.8f;

    /// <summary>Seconds until the next door begins to open, and in which the camera then approaches the item behind it.</summary>
    const float ShutDoorSeconds = 0.3f, ApproachSeconds = 0.45f;

    public AddressableScriptableReference<RuntimeGuessThePriceScriptable> guessThePriceScriptable = new();

    /// <summary>The index of the current round. Skipped items and repeated guesses don't count as rounds of their own.</summary>
    int roundIndex;

    /// <summary>The index of the storage unit whose item the player guesses in this round.</summary>
    int unitIndex;
    GuessThePriceUnitModel unit = null!;
    AuctionSpaceView space = null!;

    /// <summary>The storage unit of the last guess, while the camera is still inside. Null if the camera is outside.</summary>
    AuctionSpaceView? spaceToLeave;

    GuessThePriceData Quiz => guessThePriceScriptable.Value.Data;

    GuessThePriceGameplayView View => Quiz.gameplayView!;

    SettingsGuessThePriceData QuizSettings => Gameplay.selectedAuction.guessThePrice!;

    public override IEnumerator Run()
    {
        ResetQuiz();

        // these options for testing guess all prices without showing the rounds
        var isAutomatic = Gameplay.autoWin || Gameplay.autoLose;
        roundIndex = 0;
        while (roundIndex < Gameplay.auctionUnitModels.Count)
        {
            yield return ChooseUnit();
            if (isAutomatic)
                GuessAutomatically();
            else
                yield return PlayRound();

            // an item that the player has skipped or will guess again comes back later
            var isUnitFinished = Quiz.guessResults[unitIndex] is GuessThePriceRoundStatus.CORRECT or GuessThePriceRoundStatus.WRONG;
            if (isUnitFinished)
                roundIndex++;
        }

        if (isAutomatic)
            yield break;

        // the last door shuts behind the results, because its wings would come close to the camera
        yield return space.MoveCameraOutside(LeaveSeconds);
        CallLater(HiddenDoorSeconds, () => StartRoutine(space.DoDoorAnimation(doOpen: false)));
        yield return new WaitSeconds(LastPauseSeconds);
    }

    void ResetQuiz()
    {
        Quiz.correctGuesses = Quiz.wrongGuesses = Quiz.skippedGuesses = Quiz.retries = 0;
        Quiz.gameplayScriptable = gameplayScriptable.Value;
        Quiz.ResetGuessResults();
        Quiz.nonSkippedUnits.Clear();
        View.UpdatePrizeProgress();
    }

    void GuessAutomatically()
    {
        Quiz.IsItemSkipped = false;
        Quiz.chosenOption = Gameplay.autoWin ? Quiz.GetCorrectAlternativeIndex() : Quiz.GetWrongAlternativeIndexes()[0];
        ProcessPlayerChoice(showFeedbacks: false);
    }

    /// <summary>Chooses the storage unit of the next round, and the prices for its item. Skipped items come back when all others are guessed.</summary>
    IEnumerator ChooseUnit()
    {
        var areOnlySkippedUnitsLeft = Quiz.GetNextUnitIndex() < 0;
        if (areOnlySkippedUnitsLeft)
            Quiz.ResetSkippedUnits();

        unitIndex = Quiz.GetNextUnitIndex();
        Gameplay.currentUnitIndex = unitIndex;
        unit = (GuessThePriceUnitModel)Gameplay.auctionUnitModels[unitIndex];
        Quiz.removedAlternatives.Clear();
        yield return unit.WaitAuctionSpace();
        space = unit.unitView!;

        Quiz.currentItem = unit.GetFirstItem();
        Quiz.GeneratePrices(QuizSettings.minPriceVariation, QuizSettings.maxPriceVariation);
    }

    /// <summary>Lets the player guess the price of one item, and shows whether the guess was right.</summary>
    IEnumerator PlayRound()
    {
        yield return PresentItem();
        yield return WaitForChoice();

        spaceToLeave = space;
        ProcessPlayerChoice(showFeedbacks: true);
        var result = Quiz.guessResults[unitIndex];
        if (result != GuessThePriceRoundStatus.PASSED)
            yield return new WaitSeconds(ReactionSeconds);
        View.HidePage();
        if (result == GuessThePriceRoundStatus.WRONG)
        {
            yield return TriggerRetryFlow();

            // a player who guesses again must not see the right price. TriggerRetryFlow has then removed the result
            var willGuessAgain = Quiz.guessResults[unitIndex] == GuessThePriceRoundStatus.IDLE;
            if (!willGuessAgain)
                yield return ShowRightPrice();
        }
    }

    /// <summary>Moves the camera out of the storage unit of the last guess, and shuts its door.</summary>
    IEnumerator LeaveLastSpace()
    {
        if (spaceToLeave is not { } lastSpace)
            yield break;

        yield return lastSpace.MoveCameraOutside(LeaveSeconds);
        yield return lastSpace.DoDoorAnimation(doOpen: false);
        EndReactions();
        spaceToLeave = null;
    }

    /// <summary>Moves the camera from the storage unit of the last guess to that of this round.</summary>
    IEnumerator MoveToUnit()
    {
        yield return LeaveLastSpace();
        yield return Gameplay.autoCameraController!.FocusOnUnit(unitIndex);
    }

    /// <summary>Opens the storage unit, and moves the camera to its item.</summary>
    IEnumerator PresentItem()
    {
        Send(new TriggerChangePage(GuessThePricePageNames.GamePage));
        yield return unit.itemViews.WaitItemsPositioned();

        // if the player guesses the same item again, its door must shut before it opens
        if (spaceToLeave == space)
            yield return LeaveLastSpace();

        // places the camera that will show the item behind the door
        var itemCollider = unit.GetItemViews().FirstOrDefault()?.GetCollider();
        if (itemCollider is not null)
            space.PointCameraAtItem(itemCollider.WorldBounds);

        // the door opens while the camera still leaves the last storage unit, so that the player doesn't wait long for the next item
        View.AnnounceRound();
        StartRoutine(MoveToUnit());
        yield return new WaitSeconds(ShutDoorSeconds);
        View.UpdateVisuals(roundIndex);
        Send(new TriggerAudio(space.doorSound));
        yield return space.DoDoorAnimation(doOpen: true);

        // the prices appear while the camera approaches the item
        yield return new WaitSeconds(ApproachSeconds);
    }

    /// <summary>Shows the prices, and waits until the player has chosen one or skipped the item.</summary>
    IEnumerator WaitForChoice()
    {
        // starts to listen before the buttons appear, because the player may answer in the same frame
        var chosen = new WaitForEvent<OnGuessThePriceOptionChosen>();
        View.ShowPage();
        View.PlayStartFeedback();
        Send(new OnGuessThePriceRoundStarted());
        yield return chosen;
    }

    /// <summary>Stores and shows the result of the round.</summary>
    void ProcessPlayerChoice(bool showFeedbacks)
    {
        if (Quiz.IsItemSkipped)
        {
            SkipItem();
            return;
        }

        var guessedPrice = Quiz.GetChosenPrice();
        unit.paidValue = guessedPrice;
        unit.playerPassed = false;

        var isRight = Quiz.IsChosenPriceCorrect();
        CountGuess(isRight);
        var result = isRight ? GuessThePriceRoundStatus.CORRECT : GuessThePriceRoundStatus.WRONG;
        View.UpdateRoundStatus(roundIndex, result, guessedPrice);
        Quiz.SetGuessResult(unitIndex, result);
        View.UpdatePrizeProgress();
        if (showFeedbacks)
            StartReactions(isRight);
    }

    /// <summary>Counts a right or a wrong guess. After a right one, the player gets the item.</summary>
    void CountGuess(bool isRight)
    {
        if (isRight)
        {
            Quiz.correctGuesses++;
            haulScriptable.Value.Data.AddItem(unit.GetFirstItem());
        }
        else
            Quiz.wrongGuesses++;
    }

    void SkipItem()
    {
        Quiz.skippedGuesses++;
        unit.playerPassed = true;
        Quiz.SetGuessResult(unitIndex, GuessThePriceRoundStatus.PASSED);
    }

    void StartReactions(bool isRight)
    {
        GuessThePriceEffects.PlaceConfettiInView(space);
        PlayGuessFeedbacks(doPlay: true, isRight);
    }

    void EndReactions() => PlayGuessFeedbacks(doPlay: false, isRight: false);

    /// <summary>Starts or stops the reactions to a guess, on the screen and in the storage unit of this guess.</summary>
    void PlayGuessFeedbacks(bool doPlay, bool isRight)
    {
        if (doPlay)
            View.PlayGuessFeedbacks(isRight);
        else
            View.StopGuessFeedbacks();
        spaceToLeave!.DoGuessFeedback(doPlay, isRight);
    }

    IEnumerator ShowRightPrice()
    {
        View.ShowRightPrice();
        yield return new WaitSeconds(RightPriceSeconds);
        View.HidePage();
    }

    /// <summary>Offers another guess after a wrong one. If the player buys it, the same item appears again.</summary>
    IEnumerator TriggerRetryFlow()
    {
        if (!powerUpScriptable.Value.Data.retry.enabled)
            yield break;

        var answer = new WaitForEvent<OnGuessThePriceRetryChosen>();
        AutoOpenedPopupTapBlocker.BlockTapsBriefly();
        Send(new TriggerChangePage(GuessThePricePageNames.RetryPage));
        yield return answer;
        if (!answer.gameEvent!.doRetry)
            yield break;

        // an item without a result comes again
        Quiz.guessResults[unitIndex] = GuessThePriceRoundStatus.IDLE;
        Quiz.retries++;
    }
}
