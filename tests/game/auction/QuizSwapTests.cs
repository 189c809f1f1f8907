using static Vantor.RuntimeData.GuessThePriceRoundStatus;

namespace Tests.Game.Auction;

/// <summary>Tests whether the player can exchange the current item of the price quiz for another one.</summary>
public sealed class QuizSwapTests
{
    /// <summary>A swap skips the current item. When no new item is left, the first of the skipped ones comes back.</summary>
    /// <param name="currentItem">The index of the current item.</param>
    /// <param name="itemAfterSwap">The index of the item that follows after a swap. If it is the current item again, a swap makes no sense.</param>
    /// <param name="results">The result of each item: IDLE if the player hasn't guessed its price yet, and PASSED if the player has skipped it.</param>
    [Theory]
    [InlineData(0, 1, IDLE, IDLE, WRONG)] // the next item is new
    [InlineData(2, 1, CORRECT, PASSED, IDLE)] // the skipped item comes back
    [InlineData(1, 1, CORRECT, IDLE, PASSED)] // the current item comes back, because it is the first of two skipped ones
    [InlineData(2, 2, CORRECT, WRONG, IDLE)] // there is no other item
    public void Quiz_item_can_be_swapped_only_if_another_item_can_replace_it(int currentItem, int itemAfterSwap, params GuessThePriceRoundStatus[] results)
    {
        var quiz = new GuessThePriceData { guessResults = [.. results] };
        var canSwap = itemAfterSwap != currentItem;
        Assert.Equal(canSwap, quiz.HasOtherUnitToGuess(currentItem));

        Swap(quiz, currentItem);
        Assert.Equal(itemAfterSwap, quiz.GetNextUnitIndex());
    }

    static void Swap(GuessThePriceData quiz, int currentItem)
    {
        quiz.SetGuessResult(currentItem, PASSED);
        var isNewItemLeft = quiz.GetNextUnitIndex() >= 0;
        if (!isNewItemLeft)
            quiz.ResetSkippedUnits();
    }
}
