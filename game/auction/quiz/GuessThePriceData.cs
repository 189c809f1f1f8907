namespace Vantor.RuntimeData;

/// <summary>The state of a round in the price quiz.</summary>
[SerializedByName]
public enum GuessThePriceRoundStatus
{
    IDLE = 0,
    PLAYING = 1,
    CORRECT = 2,
    WRONG = 3,

    /// <summary>The player has skipped the item. It comes back later.</summary>
    PASSED = 4,
}

/// <summary>The state of the price quiz that is being played: the current item, four prices to choose from, and the guesses so far.</summary>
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

    /// <summary>The indexes of the storage units whose price was guessed, right or wrong, in the order of the guesses.</summary>
    public List<int> nonSkippedUnits = [];

    /// <summary>The indexes of the prices that a power-up has removed.</summary>
    public List<int> removedAlternatives = [];
    public int roundingBase;
    public float minPriceVariation, maxPriceVariation;

    static Random WorldRandom => World.Current.Random;

    /// <summary>Creates the prices to choose from: the price of the current item and three wrong ones.</summary>
    public void GeneratePrices(float minPriceVariation, float maxPriceVariation)
    {
        this.minPriceVariation = minPriceVariation;
        this.maxPriceVariation = maxPriceVariation;
        var price = currentItem.price;
        var roughBase = (int)Math.Pow(10, Math.Round(Math.Log10(price) - 1, MidpointRounding.ToEven));
        roundingBase = roughBase < 1 ? 1 : Math.Min(roughBase, (int)Math.Pow(10, HelperConvertAndFormat.CountTrailingZeroes(price)));
        priceChoices.Clear();
        priceChoices.AddRange(Enumerable.Repeat(0, NUMBER_OF_CHOICES));
        var correctIndex = WorldRandom.Next(NUMBER_OF_CHOICES);
        priceChoices[correctIndex] = price;
        DecideFakePrices(correctIndex, 1);
        DecideFakePrices(correctIndex, -1);
    }

    /// <summary>
    /// Fills the list of prices with wrong ones, from the given index to the end (direction 1) or to the start (direction -1). The list is sorted from low to
    /// high. If a low price would be below 1, a higher price is added at the end instead.
    /// </summary>
    public void DecideFakePrices(int currentIndex, int direction)
    {
        var nextIndex = currentIndex + direction;
        if (nextIndex < 0 || nextIndex >= priceChoices.Count)
            return;

        var price = priceChoices[currentIndex];
        var candidate = CalculateNewPrice(price, direction);
        if (candidate == price)
            candidate += direction * roundingBase;
        if (candidate >= 1)
        {
            priceChoices[nextIndex] = candidate;
            DecideFakePrices(nextIndex, direction);
            return;
        }

        priceChoices.RemoveRange(0, nextIndex + 1);
        var topIndex = priceChoices.Count - 1;
        priceChoices.AddRange(Enumerable.Repeat(0, nextIndex + 1));
        DecideFakePrices(topIndex, 1);
    }

    /// <summary>
    /// Returns a wrong price above the given price (direction 1) or below it (direction -1). The result is always the same for the same item and price. If it
    /// changed, a player who sees the item again could recognise the right price, because it would be the only one that stays the same.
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
        guessResults = guessResults.ConvertAll(static result => result == GuessThePriceRoundStatus.PASSED ? GuessThePriceRoundStatus.IDLE : result);

    public void SetGuessResult(int unitIndex, GuessThePriceRoundStatus result)
    {
        guessResults[unitIndex] = result;
        if (result is GuessThePriceRoundStatus.CORRECT or GuessThePriceRoundStatus.WRONG)
            nonSkippedUnits.Add(unitIndex);
    }

    /// <summary>Returns the index of the next storage unit to guess, or -1 if only guessed and skipped units are left.</summary>
    public int GetNextUnitIndex() => guessResults.IndexOf(GuessThePriceRoundStatus.IDLE);

    /// <summary>Checks whether the player would get another item after skipping this one. If only this item is left, it would come back immediately.</summary>
    public bool HasOtherUnitToGuess(int unitIndex) =>
        guessResults.Index().Any(result => result.Index != unitIndex && result.Item == GuessThePriceRoundStatus.IDLE)
        || guessResults.IndexOf(GuessThePriceRoundStatus.PASSED) is >= 0 and var firstPassed && firstPassed < unitIndex;

    public bool HasWonBonusItem() =>
        gameplayScriptable?.Data.selectedAuction.guessThePrice?.reward is { } reward && correctGuesses >= reward.correctGuessesRequired;
}

public class RuntimeGuessThePriceScriptable : RuntimeScriptable<GuessThePriceData>;
