namespace Vantor.Server;

/// <summary>What the server knows of one lesson.</summary>
/// <param name="Level">From which on players can do what it is about; 0 for those who begin.</param>
/// <param name="Deed">Proves that somebody needs it no more. Of lessons without one the game tells when they are learnt.</param>
public sealed record Lesson(TutorialStageType Stage, int Level, Predicate<Fact>? Deed = null);

/// <summary>Something that costs nothing once, while its lesson is open.</summary>
public sealed record FreeUse(TutorialFreeChargeType Kind, TutorialStageType Stage, EndpointType Operation);

/// <summary>The lessons about one feature. They lie in its folder, and are found by themselves.</summary>
public interface ILessons
{
    IEnumerable<Lesson> Lessons { get; }
    IEnumerable<FreeUse> FreeUses => [];
}
