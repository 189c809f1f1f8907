using static Vantor.RuntimeData.GuessThePriceRoundStatus;

namespace Tests.Game.Auction;

/// <summary>Tests whether the player can exchange the current item of the price quiz for another one.</summary>
public sealed class QuizSwapTests
{
    /// <summary>
    /// A swap skips the current item, and the next one follows. If no other item is left, all skipped ones come back in their old order. The swap is then only
    /// possible if the current item isn't the first of them.
    /// </summary>
    /// <param name="currentUnit">The index of the current item.</param>
    /// <param name="results">The player's results so far, one for each item of the quiz. IDLE items are still to come, and PASSED ones were skipped.</param>
    [Theory]
    [InlineData(0, true, IDLE, IDLE, WRONG)]
    [InlineData(2, false, CORRECT, WRONG, IDLE)]
    [InlineData(2, true, CORRECT, PASSED, IDLE)]
    [InlineData(1, false, CORRECT, IDLE, PASSED)]
    public void Quiz_item_can_be_swapped_only_if_another_item_can_replace_it(int currentUnit, bool canSwap, params GuessThePriceRoundStatus[] results)
    {
        var quiz = new GuessThePriceData { guessResults = [.. results] };
        Assert.Equal(canSwap, quiz.HasOtherUnitToGuess(currentUnit));

        // does what the swap does
        quiz.SetGuessResult(currentUnit, PASSED);
        var isOtherItemLeft = quiz.GetNextUnitIndex() >= 0;
        if (!isOtherItemLeft)
            quiz.ResetSkippedUnits();

        // if the swap is possible, another item must be the next one
        var isOtherItemNext = quiz.GetNextUnitIndex() != currentUnit;
        Assert.Equal(canSwap, isOtherItemNext);
    }
}
