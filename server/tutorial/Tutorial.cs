namespace Vantor.Server;

/// <summary>A tutorial, with the event that completes it.</summary>
/// <param name="UnlockLevel">The player level that unlocks the tutorial's feature; 0 for the start of the game.</param>
/// <param name="IsCompletedBy">Returns whether an event completes the tutorial; null if the client reports when it is completed.</param>
public sealed record Tutorial(TutorialStageType Stage, int UnlockLevel, Predicate<PlayerEvent>? IsCompletedBy = null);

/// <summary>An operation that the player can use once for free during a tutorial.</summary>
public sealed record FreeOperation(TutorialFreeChargeType FreeUseType, TutorialStageType Stage, EndpointType Operation);

/// <summary>The tutorials of one feature. Implementations are found by reflection.</summary>
public interface IFeatureTutorials
{
    IEnumerable<Tutorial> Tutorials { get; }
    IEnumerable<FreeOperation> FreeOperations => [];
}
