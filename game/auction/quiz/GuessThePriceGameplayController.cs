namespace Vantor;

/// <summary>Runs the rounds of the price quiz: a door opens, and the player chooses one of four prices.</summary>
public class GuessThePriceGameplayController : GameplayController
{
    const float ApplauseSeconds = 1.5f, RoundPauseSeconds = 1, LastPauseSeconds = 0.3f;

    public AddressableScriptableReference<RuntimeGuessThePriceScriptable> guessThePriceScriptable = new();

    int roundIndex, unitIndex;
    GuessThePriceUnitModel unit = null!;
    AuctionSpaceView space = null!;

    GuessThePriceData Quiz => guessThePriceScriptable.Value.Data;

    GuessThePriceGameplayView View => Quiz.gameplayView!;

    SettingsGuessThePriceData QuizSettings => Gameplay.selectedAuction.guessThePrice!;

    public override IEnumerator Run()
    {
        Quiz.correctGuesses = Quiz.wrongGuesses = Quiz.skippedGuesses = Quiz.retries = 0;
        Quiz.gameplayScriptable = gameplayScriptable.Value;
        Quiz.ResetGuessResults();
        Quiz.nonSkippedUnits.Clear();
        View.UpdatePrizeProgress();
        var isSkipped = Gameplay.autoWin || Gameplay.autoLose;
        for (roundIndex = 0; roundIndex < Gameplay.auctionUnitModels.Count; roundIndex++)
        {
            yield return ChooseUnit();
            if (isSkipped)
            {
                Quiz.passed = false;
                Quiz.chosenOption = Gameplay.autoWin ? Quiz.GetCorrectAlternativeIndex() : Quiz.GetWrongAlternativeIndexes()[0];
                ProcessPlayerChoice(showFeedbacks: false);
            }
            else
                yield return PlayRound();
        }

        if (!isSkipped)
            yield return new WaitSeconds(LastPauseSeconds);
    }

    IEnumerator ChooseUnit()
    {
        if (Quiz.GetNextUnitIndex() < 0)
            Quiz.ResetSkippedUnits();
        unitIndex = Gameplay.currentUnitIndex = Quiz.GetNextUnitIndex();
        Quiz.removedAlternatives.Clear();
        unit = (GuessThePriceUnitModel)Gameplay.auctionUnitModels[unitIndex];
        yield return unit.WaitAuctionSpace();
        space = unit.unitView!;
        Quiz.currentItem = unit.GetFirstItem();
        Quiz.GeneratePrices(QuizSettings.minPriceVariation, QuizSettings.maxPriceVariation);
    }

    IEnumerator PlayRound()
    {
        Send(new TriggerChangePage(GuessThePricePageNames.GamePage));
        yield return unit.itemViews.WaitItemsPositioned();
        if (unit.GetItemViews() is [var itemView, ..] && itemView.GetCollider() is { } collider)
            space.PointCameraAtItem(collider.WorldBounds);
        yield return Gameplay.autoCameraController!.FocusOnUnit(unitIndex);
        View.UpdateVisuals(roundIndex);
        Send(new TriggerAudio(space.doorSound));
        yield return space.DoDoorAnimation(true);

        // waits until the camera has reached the item, and only then shows the prices
        while (World.Cameras.IsBlending)
            yield return null;

        // starts to listen before the buttons appear, because the player may answer in the same frame
        var chosen = new WaitForEvent<OnGuessThePriceOptionChosen>();
        View.ShowPage();
        View.PlayStartFeedback();
        Send(new OnGuessThePriceRoundStarted());
        yield return chosen;
        var isRight = !Quiz.passed && Quiz.IsChosenPriceCorrect();
        var isWrong = !Quiz.passed && !isRight;
        ProcessPlayerChoice(showFeedbacks: true);
        if (isRight || isWrong)
            yield return new WaitSeconds(ApplauseSeconds);
        View.HidePage();
        yield return space.MoveCameraOutside();
        yield return space.DoDoorAnimation(false);
        yield return new WaitSeconds(RoundPauseSeconds);
        PlayGuessFeedbacks(doPlay: false, isRight);
        if (isWrong)
            yield return TriggerRetryFlow();
    }

    void ProcessPlayerChoice(bool showFeedbacks)
    {
        if (Quiz.passed)
        {
            Quiz.skippedGuesses++;
            unit.playerPassed = true;
            Quiz.SetGuessResult(unitIndex, GuessThePriceRoundStatus.PASSED);

            // a skipped item doesn't use up the round, which is played again with another item
            roundIndex--;
            return;
        }

        var price = Quiz.GetChosenPrice();
        var isRight = Quiz.IsChosenPriceCorrect();
        unit.paidValue = price;
        unit.playerPassed = false;
        var result = isRight ? GuessThePriceRoundStatus.CORRECT : GuessThePriceRoundStatus.WRONG;
        if (isRight)
        {
            Quiz.correctGuesses++;
            haulScriptable.Value.Data.AddItem(unit.GetFirstItem());
        }
        else
            Quiz.wrongGuesses++;
        View.UpdateRoundStatus(roundIndex, result, price);
        Quiz.SetGuessResult(unitIndex, result);
        View.UpdatePrizeProgress();
        if (showFeedbacks)
            PlayGuessFeedbacks(doPlay: true, isRight);
    }

    /// <summary>Starts or stops the reactions to a guess, on the screen and in the storage unit.</summary>
    void PlayGuessFeedbacks(bool doPlay, bool isRight)
    {
        if (doPlay)
            View.PlayGuessFeedbacks(isRight);
        else
            View.StopGuessFeedbacks();
        space.DoGuessFeedback(doPlay, isRight);
    }

    IEnumerator TriggerRetryFlow()
    {
        if (!powerUpScriptable.Value.Data.retry.enabled)
            yield break;
        var answer = new WaitForEvent<OnGuessThePriceRetryChosen>();
        AutoOpenedPopupTapBlocker.BlockTapsBrieflyAndGetLastTapPosition().Forget();
        Send(new TriggerChangePage(GuessThePricePageNames.RetryPage));
        yield return answer;
        if (!answer.gameEvent!.doRetry)
            yield break;
        roundIndex--;
        Quiz.guessResults[unitIndex] = GuessThePriceRoundStatus.IDLE;
        Quiz.retries++;
    }
}
