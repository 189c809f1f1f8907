namespace Vantor.RuntimeData;

/// <summary>What became of a round of the quiz.</summary>
[TravelsByName]
public enum GuessThePriceRoundStatus
{
    IDLE = 0,
    PLAYING = 1,
    CORRECT = 2,
    WRONG = 3,

    /// <summary>Put aside for later.</summary>
    PASSED = 4,
}

/// <summary>The quiz that is being played: a find, four prices, and what was guessed so far.</summary>
public class GuessThePriceData
{
    public const int NUMBER_OF_CHOICES = 4;

    public RuntimeItemData currentItem = new();

    /// <summary>From the lowest to the highest.</summary>
    public List<int> priceChoices = [];
    public RuntimeGameplayScriptable? gameplayScriptable;
    public GuessThePriceGameplayView? gameplayView;
    public bool passed;
    public int chosenOption;
    public int correctGuesses, wrongGuesses, skippedGuesses, retries;
    public List<GuessThePriceRoundStatus> guessResults = [];

    /// <summary>Units in the order in which they were decided.</summary>
    public List<int> nonSkippedUnits = [];

    /// <summary>Choices that a help has taken away.</summary>
    public List<int> removedAlternatives = [];
    public int roundingBase;
    public float minPriceVariation, maxPriceVariation;

    static Random Chance => World.Current.Random;

    /// <summary>Puts the price of the current find among three others.</summary>
    public void GeneratePrices(float minPriceVariation, float maxPriceVariation)
    {
        this.minPriceVariation = minPriceVariation;
        this.maxPriceVariation = maxPriceVariation;
        var price = currentItem.price;
        var rough = (int)Math.Pow(10, Math.Round(Math.Log10(price) - 1, MidpointRounding.ToEven));
        roundingBase = rough < 1 ? 1 : Math.Min(rough, (int)Math.Pow(10, HelperConvertAndFormat.CountTrailingZeroes(price)));
        priceChoices.Clear();
        priceChoices.AddRange(Enumerable.Repeat(0, NUMBER_OF_CHOICES));
        var place = Chance.Next(NUMBER_OF_CHOICES);
        priceChoices[place] = price;
        DecideFakePrices(place, 1);
        DecideFakePrices(place, -1);
    }

    /// <summary>Fills the places on one side, each a step away from the last. Where the way down ends, the rest rises above the others.</summary>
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

    /// <summary>The same neighbour for the same find: were they new each time, whoever sees it again would know its price as the only one that has come back. Another find of that price has others.</summary>
    public int CalculateNewPrice(int price, int direction)
    {
        var seed = currentItem.itemConfigId.Aggregate(2 * price + Math.Max(0, direction), static (sum, letter) => unchecked(sum * 31 + letter));
        var factor = 1 + float.Lerp(minPriceVariation, maxPriceVariation, new Random(seed).NextSingle());
        return HelperConvertAndFormat.RoundToBase((int)(direction >= 0 ? price * factor : price / factor), roundingBase);
    }

    public int GetChosenPrice() => priceChoices[chosenOption];

    public bool IsChosenPriceCorrect() => GetChosenPrice() == currentItem.price;

    public int GetCorrectAlternativeIndex() => priceChoices.IndexOf(currentItem.price);

    /// <summary>The wrong choices that can still be seen.</summary>
    public List<int> GetWrongAlternativeIndexes() =>
        [.. Enumerable.Range(0, priceChoices.Count).Where(index => priceChoices[index] != currentItem.price && !removedAlternatives.Contains(index))];

    public void ResetGuessResults() => guessResults = gameplayScriptable!.Data.auctionUnitModels.ConvertAll(static _ => GuessThePriceRoundStatus.IDLE);

    public void ResetSkippedUnits() => guessResults = guessResults.ConvertAll(static one => one == GuessThePriceRoundStatus.PASSED ? GuessThePriceRoundStatus.IDLE : one);

    public void SetGuessResult(int unitIndex, GuessThePriceRoundStatus result)
    {
        guessResults[unitIndex] = result;
        if (result is GuessThePriceRoundStatus.CORRECT or GuessThePriceRoundStatus.WRONG)
            nonSkippedUnits.Add(unitIndex);
    }

    /// <summary>-1 when nothing is left to guess.</summary>
    public int GetNextUnitIndex() => guessResults.IndexOf(GuessThePriceRoundStatus.IDLE);

    /// <summary>Whether another find comes when this one is put aside: the last one would come back at once.</summary>
    public bool HasOtherUnit(int unitIndex) =>
        guessResults.Index().Any(one => one.Index != unitIndex && one.Item == GuessThePriceRoundStatus.IDLE) || guessResults.IndexOf(GuessThePriceRoundStatus.PASSED) is >= 0 and var first && first < unitIndex;

    public bool HasWonBonusItem() => gameplayScriptable?.Data.selectedAuction.guessThePrice?.reward is { } reward && correctGuesses >= reward.correctGuessesRequired;
}

public class RuntimeGuessThePriceScriptable : RuntimeScriptable<GuessThePriceData>;
