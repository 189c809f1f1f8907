namespace Vantor.Tutorial;

/// <summary>Identifies the script of a tutorial stage.</summary>
/// <param name="tutorialStageSubType">Distinguishes several scripts of the same stage type. Empty if there is only one.</param>
public readonly record struct TutorialId(TutorialStageType tutorialStageType, string tutorialStageSubType)
{
    public static readonly TutorialId None = Create(TutorialStageType.None);

    public static TutorialId Create(TutorialStageType tutorialStageType) => new(tutorialStageType, "");

    public static TutorialId Create(TutorialStageType tutorialStageType, string tutorialStageSubType) =>
        new(tutorialStageType, tutorialStageSubType);

    public override string ToString() => $"Type:{tutorialStageType} SubType:{tutorialStageSubType}";
}
