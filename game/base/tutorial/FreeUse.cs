namespace Vantor.Tutorial;

/// <summary>What costs nothing the first time, however long the player takes.</summary>
/// <param name="Operation">Sells it.</param>
public sealed record FreeUse(TutorialStageType Lesson, TutorialFreeChargeType Kind, EndpointType Operation)
{
    const string Header = "ftuefree";

    public bool IsOpen => Containers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials.IsFree(Lesson, Kind);

    /// <summary>The server hears of it with the next request for the operation.</summary>
    public void Claim() => Send(new TriggerWebRequestAdditionalHeaders(Operation, [new(Header, Kind.ToString())]));
}
