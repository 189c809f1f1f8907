using static Vantor.RuntimeData.GuessThePriceRoundStatus;

namespace Tests.Game.Auction;

/// <summary>Tests whether the player can exchange the current item of the price quiz for another one.</summary>
public sealed class QuizSwapTests
{
    /// <summary>A swap skips the current item. When no new item is left, the first of the skipped ones comes back.</summary>
    /// <param name="currentUnit">The index of the current item.</param>
    /// <param name="results">The result of each item: IDLE if the player hasn't guessed its price yet, and PASSED if the player has skipped it.</param>
    [Theory]
    [InlineData(0, true, IDLE, IDLE, WRONG)] // the second item is next
    [InlineData(2, false, CORRECT, WRONG, IDLE)] // there is no other item
    [InlineData(2, true, CORRECT, PASSED, IDLE)] // the second item comes back
    [InlineData(1, false, CORRECT, IDLE, PASSED)] // the current item itself would come back, because it is the first of the skipped ones
    public void Quiz_item_can_be_swapped_only_if_another_item_can_replace_it(int currentUnit, bool canSwap, params GuessThePriceRoundStatus[] results)
    {
        var quiz = new GuessThePriceData { guessResults = [.. results] };
        Assert.Equal(canSwap, quiz.HasOtherUnitToGuess(currentUnit));

        // after a swap, another item must really be next
        Swap(quiz, currentUnit);
        Assert.Equal(canSwap, quiz.GetNextUnitIndex() != currentUnit);
    }

    static void Swap(GuessThePriceData quiz, int currentUnit)
    {
        quiz.SetGuessResult(currentUnit, PASSED);
        var isNewItemLeft = quiz.GetNextUnitIndex() >= 0;
        if (!isNewItemLeft)
            quiz.ResetSkippedUnits();
    }
}
