using static Vantor.RuntimeData.GuessThePriceRoundStatus;

namespace Tests.Game.Auction;

/// <summary>Tests whether the player can exchange the current item of the price quiz for another one.</summary>
public sealed class QuizSwapTests
{
    /// <param name="currentUnit">The index of the current item.</param>
    /// <param name="results">The player's results so far, one for each item of the quiz. IDLE items are still to come, and PASSED ones were skipped.</param>
    [Theory]
    [InlineData(0, true, IDLE, IDLE, WRONG)]
    [InlineData(2, false, CORRECT, WRONG, IDLE)]
    // skipped items come back in their old order, so the current item can't be exchanged if it is the first of them
    [InlineData(2, true, CORRECT, PASSED, IDLE)]
    [InlineData(1, false, CORRECT, IDLE, PASSED)]
    public void Quiz_item_can_be_swapped_only_if_another_item_can_replace_it(int currentUnit, bool canSwap, params GuessThePriceRoundStatus[] results)
    {
        var quiz = new GuessThePriceData { guessResults = [.. results] };
        Assert.Equal(canSwap, quiz.HasOtherUnitToGuess(currentUnit));

        // skips the current item, as the swap does; another item must then be the next one
        quiz.SetGuessResult(currentUnit, PASSED);
        if (quiz.GetNextUnitIndex() < 0)
            quiz.ResetSkippedUnits();
        Assert.Equal(canSwap, quiz.GetNextUnitIndex() != currentUnit);
    }
}
