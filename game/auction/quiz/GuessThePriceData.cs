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

    /// <summary>True if the player has skipped the current item instead of guessing its price.</summary>
    internal bool IsItemSkipped { get => passed; set => passed = value; }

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
        roundingBase = GetRoundingBase(price);

        // puts the right price at a random place of an empty list
        priceChoices.Clear();
        priceChoices.AddRange(Enumerable.Repeat(0, NUMBER_OF_CHOICES));
        var correctIndex = WorldRandom.Next(NUMBER_OF_CHOICES);
        priceChoices[correctIndex] = price;

        // fills the places after it with higher prices, and those before it with lower ones
        DecideFakePrices(correctIndex, direction: 1);
        DecideFakePrices(correctIndex, direction: -1);
    }

    /// <summary>
    /// Returns the power of ten to which wrong prices are rounded, so that they look as round as the right one. For example, the wrong prices are multiples of
    /// 100 if the right price is 1200, and multiples of 10 if it is 1230.
    /// </summary>
    static int GetRoundingBase(int price)
    {
        // 10 for prices from 32 to 316, 100 for prices from 317 to 3162, and so on
        var exponent = Math.Round(Math.Log10(price) - 1);
        var baseForSize = (int)Math.Pow(10, exponent);
        if (baseForSize < 1)
            return 1;

        // 10 for prices that end with one zero, 100 for those with two zeros, and so on
        var baseForZeros = (int)Math.Pow(10, HelperConvertAndFormat.CountTrailingZeroes(price));
        return Math.Min(baseForSize, baseForZeros);
    }

    /// <summary>
    /// Fills the list with wrong prices: those after the given index with higher ones (direction 1), or those before it with lower ones (direction -1).
    /// </summary>
    public void DecideFakePrices(int currentIndex, int direction)
    {
        var price = priceChoices[currentIndex];
        for (var index = currentIndex + direction; index >= 0 && index < priceChoices.Count; index += direction)
        {
            price = GetNextPrice(price, direction);
            if (price < 1)
            {
                // this place and all before it are still empty
                var emptyPlaceCount = index + 1;
                AddHighPricesInstead(emptyPlaceCount);
                return;
            }

            priceChoices[index] = price;
        }
    }

    /// <summary>Returns the next wrong price above a price (direction 1) or below it (direction -1).</summary>
    int GetNextPrice(int price, int direction)
    {
        // the rounding can lead back to the same price
        var nextPrice = CalculateNewPrice(price, direction);
        return nextPrice == price ? price + direction * roundingBase : nextPrice;
    }

    /// <summary>Removes the empty places at the start of the list, because no lower price is possible, and adds higher prices at its end.</summary>
    void AddHighPricesInstead(int emptyPlaceCount)
    {
        priceChoices.RemoveRange(0, emptyPlaceCount);
        var highestPriceIndex = priceChoices.Count - 1;
        priceChoices.AddRange(Enumerable.Repeat(0, emptyPlaceCount));
        DecideFakePrices(highestPriceIndex, direction: 1);
    }

    /// <summary>Returns a wrong price above the given price (direction 1) or below it (direction -1).</summary>
    public int CalculateNewPrice(int price, int direction)
    {
        var randomNumber = GetRepeatableRandomNumber(price, direction);
        var factor = 1 + float.Lerp(minPriceVariation, maxPriceVariation, randomNumber);
        var wrongPrice = direction >= 0 ? price * factor : price / factor;
        return HelperConvertAndFormat.RoundToBase((int)wrongPrice, roundingBase);
    }

    /// <summary>
    /// Returns a number from 0 to 1 that depends only on the item, the price and the direction. An item that comes again therefore has the same wrong prices,
    /// so that the player can't recognise the right one.
    /// </summary>
    float GetRepeatableRandomNumber(int price, int direction)
    {
        var directionBit = Math.Max(0, direction);
        var seed = 2 * price + directionBit;
        foreach (var letter in currentItem.itemConfigId)
            seed = unchecked(seed * 31 + letter);
        return new Random(seed).NextSingle();
    }

    public int GetChosenPrice() => priceChoices[chosenOption];

    public bool IsChosenPriceCorrect() => GetChosenPrice() == currentItem.price;

    public int GetCorrectAlternativeIndex() => priceChoices.IndexOf(currentItem.price);

    /// <summary>Returns the indexes of the wrong prices that are still visible.</summary>
    public List<int> GetWrongAlternativeIndexes() =>
        [.. Enumerable.Range(0, priceChoices.Count).Where(index => priceChoices[index] != currentItem.price && !removedAlternatives.Contains(index))];

    public void ResetGuessResults() => guessResults = gameplayScriptable!.Data.auctionUnitModels.ConvertAll(static _ => GuessThePriceRoundStatus.IDLE);

    /// <summary>Lets the skipped items come back.</summary>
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

    /// <summary>Checks whether the player would get another item after skipping this one, instead of the same item again.</summary>
    public bool HasOtherUnitToGuess(int unitIndex)
    {
        var hasNewUnit = guessResults.Index().Any(result => result.Index != unitIndex && result.Item == GuessThePriceRoundStatus.IDLE);
        if (hasNewUnit)
            return true;

        // the skipped items then come back in the order of the list. This one would be the first of them, unless there is one before it
        var hasSkippedUnitBefore = guessResults.Take(unitIndex).Contains(GuessThePriceRoundStatus.PASSED);
        return hasSkippedUnitBefore;
    }

    public bool HasWonBonusItem()
    {
        var reward = gameplayScriptable?.Data.selectedAuction.guessThePrice?.reward;
        return reward is not null && correctGuesses >= reward.correctGuessesRequired;
    }
}

public class RuntimeGuessThePriceScriptable : RuntimeScriptable<GuessThePriceData>;
