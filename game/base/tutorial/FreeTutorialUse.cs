namespace Vantor.Tutorial;

/// <summary>An operation that the player can use once free of charge during a tutorial stage.</summary>
/// <param name="Operation">The server endpoint of the operation.</param>
public sealed record FreeTutorialUse(TutorialStageType Lesson, TutorialFreeChargeType Kind, EndpointType Operation)
{
    const string Header = "ftuefree";

    public bool IsOpen => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials.IsFree(Lesson, Kind);

    /// <summary>Makes the next request for the operation free of charge, by adding a header to it.</summary>
    public void Claim() => Send(new TriggerWebRequestAdditionalHeaders(Operation, [new(Header, Kind.ToString())]));
}
