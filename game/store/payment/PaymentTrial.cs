namespace Vantor;

/// <summary>Lets the next payment end in a way that is rare: ./play --card declined|late|twice.</summary>
public sealed class PaymentTrial
{
    public enum End
    {
        None,
        Declined,

        /// <summary>It is delivered after a minute, or at the next start.</summary>
        Late,

        /// <summary>It is delivered again.</summary>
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
