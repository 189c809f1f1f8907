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
        var correctIndexes = new HashSet<int>();
        var offeredPrices = new HashSet<int>();
        for (var round = 0; round < 100; round++)
        {
            var quiz = new GuessThePriceData { currentItem = new() { price = itemPrice } };
            quiz.GeneratePrices(minPriceVariation: 0.15f, maxPriceVariation: 0.6f);

            // there must be four different prices in ascending order, and three of them must be wrong
            Assert.Equal(GuessThePriceData.NUMBER_OF_CHOICES, quiz.priceChoices.Distinct().Count());
            Assert.Equal(quiz.priceChoices.Order(), quiz.priceChoices);
            Assert.All(quiz.priceChoices, static price => Assert.True(price >= 1));
            Assert.Equal(3, quiz.GetWrongAlternativeIndexes().Count);

            correctIndexes.Add(quiz.GetCorrectAlternativeIndex());
            offeredPrices.UnionWith(quiz.priceChoices);
        }

        // the correct price must appear at all four positions; a price of 1 is always the lowest
        var expectedPositionCount = itemPrice == 1 ? 1 : 4;
        Assert.Equal(expectedPositionCount, correctIndexes.Count);

        // the same wrong prices must come back, because players would otherwise recognise the correct one by its repetition
        const int lowerPrices = 3, higherPrices = 3;
        Assert.InRange(offeredPrices.Count, GuessThePriceData.NUMBER_OF_CHOICES, lowerPrices + 1 + higherPrices);
    }
}
