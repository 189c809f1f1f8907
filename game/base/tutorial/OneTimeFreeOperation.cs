namespace Vantor.Tutorial;

/// <summary>An operation that the player can use once free of charge, until a certain tutorial stage is completed.</summary>
/// <param name="Endpoint">The server endpoint of the operation.</param>
public sealed record OneTimeFreeOperation(TutorialStageType StageType, TutorialFreeChargeType FreeChargeType, EndpointType Endpoint)
{
    const string HeaderName = "ftuefree";

    public bool IsAvailable => GameData.Player.playerTutorials.IsFree(StageType, FreeChargeType);

    /// <summary>Makes the next request for the operation free of charge, by adding a header to it.</summary>
    public void MakeNextUseFree() => Send(new TriggerWebRequestAdditionalHeaders(Endpoint, [new(HeaderName, FreeChargeType.ToString())]));
}
