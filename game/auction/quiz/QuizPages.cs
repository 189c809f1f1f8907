namespace Vantor;

/// <summary>The names of the price quiz's pages.</summary>
public static class QuizPages
{
    public const string Game = "IN_GUESS_THE_PRICE", Retry = "IN_GUESS_THE_PRICE_RETRY",
        Results = "IN_GUESS_THE_PRICE_RESULTS", NoMoney = "IN_GUESS_THE_PRICE_NO_MONEY";
}
