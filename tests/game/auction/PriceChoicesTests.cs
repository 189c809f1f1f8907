namespace Tests.Game.Auction;

/// <summary>Tests the four prices from which players choose in the quiz. Only one is correct, and nothing else may distinguish it from the others.</summary>
public sealed class PriceChoicesTests : WorldTest
{
    [Theory]
    [InlineData(1)]
    [InlineData(7)]
    [InlineData(45)]
    [InlineData(350)]
    [InlineData(12_500)]
    public void Price_quiz_offers_four_ascending_prices_with_one_correct_answer(int itemPrice)
    {
        var (positions, prices) = (new HashSet<int>(), new HashSet<int>());
        for (var times = 0; times < 100; times++)
        {
            var quiz = new GuessThePriceData { currentItem = new() { price = itemPrice } };
            quiz.GeneratePrices(0.15f, 0.6f);
            Assert.Equal(GuessThePriceData.NUMBER_OF_CHOICES, quiz.priceChoices.Distinct().Count());
            Assert.Equal(quiz.priceChoices.Order(), quiz.priceChoices);
            Assert.All(quiz.priceChoices, static choice => Assert.InRange(choice, 1, int.MaxValue));
            Assert.Equal(3, quiz.GetWrongAlternativeIndexes().Count);
            positions.Add(quiz.GetCorrectAlternativeIndex());
            prices.UnionWith(quiz.priceChoices);
        }
        Assert.Equal(itemPrice == 1 ? 1 : 4, positions.Count);
        // over many rounds, the wrong prices must repeat as well; otherwise the only price that repeats would be the correct one
        Assert.InRange(prices.Count, 4, 7);
    }
}
