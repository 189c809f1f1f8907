namespace Vantor;

/// <summary>Lets the next payment end in an unusual way, for tests: ./play --card declined|late|twice.</summary>
public sealed class PaymentTrial
{
    public enum End
    {
        None,
        Declined,

        /// <summary>The product is delivered after a minute, or at the next start.</summary>
        Late,

        /// <summary>The product is delivered twice.</summary>
        Twice,
    }

    public End Next { get; set; }

    public End Take()
    {
        var end = Next;
        Next = End.None;
        return end;
    }
}
