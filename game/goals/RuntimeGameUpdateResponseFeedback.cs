namespace Vantor.RuntimeData;

/// <summary>Holds what the answers of the server may show by themselves.</summary>
public class RuntimeGameUpdateResponseFeedback : RuntimeScriptable<GameUpdateResponseFeedbackData>;

/// <summary>Set by features that show the outcome of their request themselves.</summary>
public class GameUpdateResponseFeedbackData
{
    /// <summary>Amounts on the screen don't follow answers of the server.</summary>
    public bool stopGameUpdateUpdatableFeedback;

    /// <summary>No rewards fly to the amounts.</summary>
    public bool stopGameUpdateParticleFeedback;
}
