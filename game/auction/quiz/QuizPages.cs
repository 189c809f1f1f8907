namespace Vantor;

/// <summary>The pages of the quiz.</summary>
public static class QuizPages
{
    public const string Game = "IN_GUESS_THE_PRICE", Retry = "IN_GUESS_THE_PRICE_RETRY",
        Results = "IN_GUESS_THE_PRICE_RESULTS", NoMoney = "IN_GUESS_THE_PRICE_NO_MONEY";
}
