namespace Vantor;

/// <summary>Lets the next payment end with an unusual result, for tests: ./play --card declined|late|twice.</summary>
public sealed class TestPaymentSettings
{
    public TestPaymentResult NextPaymentResult { get; set; }

    public TestPaymentResult GetAndClearNextPaymentResult()
    {
        var result = NextPaymentResult;
        NextPaymentResult = TestPaymentResult.None;
        return result;
    }

    public enum TestPaymentResult
    {
        None,
        Declined,

        /// <summary>
        /// Simulates a late delivery: the player gets the product after a minute, or at the next start of the game if the player closes the game before.
        /// </summary>
        Late,

        /// <summary>Simulates a fault of the payment service, which reports the same payment twice.</summary>
        Twice,
    }
}
