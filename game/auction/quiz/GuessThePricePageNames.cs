namespace Vantor;

/// <summary>The names of the price quiz's pages.</summary>
public static class GuessThePricePageNames
{
    public const string GamePage = "IN_GUESS_THE_PRICE", RetryPage = "IN_GUESS_THE_PRICE_RETRY",
        ResultsPage = "IN_GUESS_THE_PRICE_RESULTS", NoMoneyPage = "IN_GUESS_THE_PRICE_NO_MONEY";
}
