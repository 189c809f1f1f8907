namespace Vantor.UI;

/// <summary>What a window that opens by itself is to the player, and so when it may.</summary>
public enum QueueKind
{
    /// <summary>He has earned it, or has to know.</summary>
    Due,

    /// <summary>What he left behind in a season that ended without him.</summary>
    Owed,

    /// <summary>A season or a league has gone on without him: as good on another day.</summary>
    Outcome,

    /// <summary>News, offers and questions: when he comes home, and seldom.</summary>
    Unasked,
}
