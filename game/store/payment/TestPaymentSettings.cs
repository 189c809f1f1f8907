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

        /// <summary>The product is delivered after a minute, or at the next start.</summary>
        Late,

        /// <summary>The product is delivered twice.</summary>
        Twice,
    }
}
