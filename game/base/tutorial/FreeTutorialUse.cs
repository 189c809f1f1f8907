namespace Vantor.Tutorial;

/// <summary>An operation that is free of charge once in a tutorial, until the player has used it.</summary>
/// <param name="Operation">The endpoint that sells it.</param>
public sealed record FreeTutorialUse(TutorialStageType Lesson, TutorialFreeChargeType Kind, EndpointType Operation)
{
    const string Header = "ftuefree";

    public bool IsOpen => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials.IsFree(Lesson, Kind);

    /// <summary>Tells the server that the free use is claimed, in a header of the next request to the operation's endpoint.</summary>
    public void Claim() => Send(new TriggerWebRequestAdditionalHeaders(Operation, [new(Header, Kind.ToString())]));
}
