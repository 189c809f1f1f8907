namespace Vantor;

/// <summary>
/// Changes the posture of a person's model, such as from "happy" to "act_deal". Between two postures, the hands move through the space in front of the body, so
/// that the arms don't jump.
/// </summary>
public sealed class PersonPosture(ModelView body)
{
    /// <summary>The states of a person's model between two postures: with the hands in front of the body, the same with a smile, and with the hands a little above
    /// their normal position.</summary>
    const string HandsInFront = "act_hands_front", HandsInFrontSmiling = "act_hands_smiling", HandsRaised = "act_hands_raised";
    const string NormalState = "";

    const float ChangeSeconds = 0.2f;

    string previousState = NormalState;

    /// <summary>When the last change of the posture began.</summary>
    double startTime = double.MinValue;

    /// <summary>The states of all people's models that appear between two postures. Build their meshes before they are shown.</summary>
    public static IReadOnlyList<string> StatesBetweenPostures { get; } = [HandsRaised, HandsInFront, HandsInFrontSmiling];

    /// <summary>The model's state when the change is over; empty for the normal posture.</summary>
    public string State { get; private set; } = NormalState;

    /// <summary>Starts to change the posture. Call <see cref="Update"/> in each frame afterwards.</summary>
    public void ChangeTo(string modelState)
    {
        if (State == modelState)
            return;

        previousState = State;
        State = modelState;
        startTime = body.World.Time.ScaledSeconds;
    }

    /// <summary>Takes on a posture at once, for a person who isn't visible.</summary>
    public void SetImmediately(string modelState)
    {
        State = modelState;
        startTime = double.MinValue;
        body.ModelStateName = modelState;
    }

    /// <summary>Shows the posture that the person has now.</summary>
    public void Update() => body.ModelStateName = GetVisibleState();

    /// <summary>Returns the new posture, or one of the states between the two postures while the person still changes.</summary>
    string GetVisibleState()
    {
        var progress = (body.World.Time.ScaledSeconds - startTime) / ChangeSeconds;
        if (progress >= 1)
            return State;

        // in the normal posture, the hands hang down. Just before or after it, they are raised a little
        var isFirstHalf = progress < 0.5;
        var nearestPosture = isFirstHalf ? previousState : State;
        if (nearestPosture == NormalState)
            return HandsRaised;

        var keepsSmiling = IsSmiling(previousState) && IsSmiling(State);
        return keepsSmiling ? HandsInFrontSmiling : HandsInFront;
    }

    static bool IsSmiling(string modelState) => modelState is "happy" or "act_deal" or "act_buy" or "act_carry";
}
