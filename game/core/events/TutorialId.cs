namespace Vantor.Tutorial;

/// <summary>Names one stage script.</summary>
/// <param name="tutorialStageSubType">Empty for ordinary stages.</param>
public readonly record struct TutorialId(TutorialStageType tutorialStageType, string tutorialStageSubType)
{
    public static readonly TutorialId None = Create(TutorialStageType.None);

    public static TutorialId Create(TutorialStageType tutorialStageType) => new(tutorialStageType, "");

    public static TutorialId Create(TutorialStageType tutorialStageType, string tutorialStageSubType) =>
        new(tutorialStageType, tutorialStageSubType);

    public override string ToString() => $"Type:{tutorialStageType} SubType:{tutorialStageSubType}";
}
