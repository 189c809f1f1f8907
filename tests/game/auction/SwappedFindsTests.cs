using static Vantor.RuntimeData.GuessThePriceRoundStatus;

namespace Tests.Game.Auction;

/// <summary>Tests that the player can pay for another item in the quiz only if there is one.</summary>
public sealed class SwappedFindsTests
{
    [Theory]
    [InlineData(0, true, IDLE, IDLE, WRONG)]
    [InlineData(2, false, CORRECT, WRONG, IDLE)]
    // items that were skipped before return in their old order
    [InlineData(2, true, CORRECT, PASSED, IDLE)]
    [InlineData(1, false, CORRECT, IDLE, PASSED)]
    public void A_find_can_be_swapped_while_another_one_takes_its_place(int current, bool canSwap, params GuessThePriceRoundStatus[] results)
    {
        var quiz = new GuessThePriceData { guessResults = [.. results] };
        Assert.Equal(canSwap, quiz.HasOtherUnit(current));
        quiz.SetGuessResult(current, PASSED);
        if (quiz.GetNextUnitIndex() < 0)
            quiz.ResetSkippedUnits();
        Assert.Equal(canSwap, quiz.GetNextUnitIndex() != current);
    }
}
