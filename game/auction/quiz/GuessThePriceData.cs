namespace Vantor.RuntimeData;

/// <summary>The state of a round in the price quiz.</summary>
[TravelsByName]
public enum GuessThePriceRoundStatus
{
    IDLE = 0,
    PLAYING = 1,
    CORRECT = 2,
    WRONG = 3,

    /// <summary>Skipped for now. The item comes back later.</summary>
    PASSED = 4,
}

/// <summary>The state of the running price quiz: the current item, four prices to choose from, and the guesses so far.</summary>
public class GuessThePriceData
{
    public const int NUMBER_OF_CHOICES = 4;

    public RuntimeItemData currentItem = new();

    /// <summary>The prices to choose from, from the lowest to the highest.</summary>
    public List<int> priceChoices = [];
    public RuntimeGameplayScriptable? gameplayScriptable;
    public GuessThePriceGameplayView? gameplayView;
    public bool passed;
    public int chosenOption;
    public int correctGuesses, wrongGuesses, skippedGuesses, retries;
    public List<GuessThePriceRoundStatus> guessResults = [];

    /// <summary>The indexes of the units that were guessed right or wrong, in the order of the guesses.</summary>
    public List<int> nonSkippedUnits = [];

    /// <summary>The indexes of the prices that a power-up has removed.</summary>
    public List<int> removedAlternatives = [];
    public int roundingBase;
    public float minPriceVariation, maxPriceVariation;

    static Random WorldRandom => World.Current.Random;

    /// <summary>Creates the choices: the price of the current item and three wrong ones.</summary>
    public void GeneratePrices(float minPriceVariation, float maxPriceVariation)
    {
        this.minPriceVariation = minPriceVariation;
        this.maxPriceVariation = maxPriceVariation;
        var price = currentItem.price;
        var rough = (int)Math.Pow(10, Math.Round(Math.Log10(price) - 1, MidpointRounding.ToEven));
        roundingBase = rough < 1 ? 1 : Math.Min(rough, (int)Math.Pow(10, HelperConvertAndFormat.CountTrailingZeroes(price)));
        priceChoices.Clear();
        priceChoices.AddRange(Enumerable.Repeat(0, NUMBER_OF_CHOICES));
        var place = WorldRandom.Next(NUMBER_OF_CHOICES);
        priceChoices[place] = price;
        DecideFakePrices(place, 1);
        DecideFakePrices(place, -1);
    }

    /// <summary>
    /// Fills the choices above (direction 1) or below (-1) the given one, each one step from the last. If the prices would fall below 1, the rest is added
    /// above the highest one.
    /// </summary>
    public void DecideFakePrices(int currentIndex, int direction)
    {
        var next = currentIndex + direction;
        if (next < 0 || next >= priceChoices.Count)
            return;
        var price = priceChoices[currentIndex];
        var candidate = CalculateNewPrice(price, direction);
        if (candidate == price)
            candidate += direction * roundingBase;
        if (candidate >= 1)
        {
            priceChoices[next] = candidate;
            DecideFakePrices(next, direction);
            return;
        }
        priceChoices.RemoveRange(0, next + 1);
        var top = priceChoices.Count - 1;
        priceChoices.AddRange(Enumerable.Repeat(0, next + 1));
        DecideFakePrices(top, 1);
    }

    /// <summary>
    /// Returns a wrong price next to the given one, always the same for the same item and price. If it changed each time, a player who sees the item again
    /// would recognise the right price.
    /// </summary>
    public int CalculateNewPrice(int price, int direction)
    {
        var seed = currentItem.itemConfigId.Aggregate(2 * price + Math.Max(0, direction), static (sum, letter) => unchecked(sum * 31 + letter));
        var factor = 1 + float.Lerp(minPriceVariation, maxPriceVariation, new Random(seed).NextSingle());
        return HelperConvertAndFormat.RoundToBase((int)(direction >= 0 ? price * factor : price / factor), roundingBase);
    }

    public int GetChosenPrice() => priceChoices[chosenOption];

    public bool IsChosenPriceCorrect() => GetChosenPrice() == currentItem.price;

    public int GetCorrectAlternativeIndex() => priceChoices.IndexOf(currentItem.price);

    /// <summary>Returns the indexes of the wrong prices that are still visible.</summary>
    public List<int> GetWrongAlternativeIndexes() =>
        [.. Enumerable.Range(0, priceChoices.Count).Where(index => priceChoices[index] != currentItem.price && !removedAlternatives.Contains(index))];

    public void ResetGuessResults() => guessResults = gameplayScriptable!.Data.auctionUnitModels.ConvertAll(static _ => GuessThePriceRoundStatus.IDLE);

    public void ResetSkippedUnits() =>
        guessResults = guessResults.ConvertAll(static one => one == GuessThePriceRoundStatus.PASSED ? GuessThePriceRoundStatus.IDLE : one);

    public void SetGuessResult(int unitIndex, GuessThePriceRoundStatus result)
    {
        guessResults[unitIndex] = result;
        if (result is GuessThePriceRoundStatus.CORRECT or GuessThePriceRoundStatus.WRONG)
            nonSkippedUnits.Add(unitIndex);
    }

    /// <summary>Returns the index of the next unit to guess, or -1 if there is none.</summary>
    public int GetNextUnitIndex() => guessResults.IndexOf(GuessThePriceRoundStatus.IDLE);

    /// <summary>Checks whether another item would follow if this one was skipped. If it is the last one, it would come back at once.</summary>
    public bool HasOtherUnit(int unitIndex) =>
        guessResults.Index().Any(one => one.Index != unitIndex && one.Item == GuessThePriceRoundStatus.IDLE)
        || guessResults.IndexOf(GuessThePriceRoundStatus.PASSED) is >= 0 and var first && first < unitIndex;

    public bool HasWonBonusItem() =>
        gameplayScriptable?.Data.selectedAuction.guessThePrice?.reward is { } reward && correctGuesses >= reward.correctGuessesRequired;
}

public class RuntimeGuessThePriceScriptable : RuntimeScriptable<GuessThePriceData>;
