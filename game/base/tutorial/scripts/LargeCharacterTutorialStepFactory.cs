using Vantor.DialogSystem;

namespace Vantor.Tutorial;

/// <summary>Creates tutorial steps in which a large character speaks. Each step ends when the player has done what the text asks for.</summary>
public static class LargeCharacterTutorialStepFactory
{
    /// <summary>The offset of the speech balloon when the character stands on the right.</summary>
    static readonly Vector2 offsetForRightSpeaker = new(-180, 0);

    /// <summary>Creates a step in which a character says one sentence, while the game points at an object.</summary>
    /// <param name="target">The object, and the effects that point at it. The step ends when these effects end.</param>
    /// <param name="isDone">Returns whether the player has already done what the text asks for. The step is then skipped.</param>
    /// <param name="isOnRight">True to place the character on the right, so that it doesn't cover a target on the left.</param>
    public static DialogueTutorialState CreateStep(string name, CharacterType speaker, string textKey, TargetObjectSettingsData target,
        Func<bool>? isDone = null, bool isOnRight = false)
    {
        var portrait = new CharacterDialogSettings
        {
            characterType = speaker,
            expressionType = ExpressionType.HAPPY,
            characterPositionType = isOnRight ? CharacterPositionType.DOWN_RIGHT : CharacterPositionType.DOWN_LEFT,
        };

        // the sentence stays until the effects that point at the target have ended
        var sentence = new Dialogue
        {
            dialogueText = new(TextTables.TutorialTableName, textKey),
            hasTarget = true,
            triggerType = TriggerDialogType.TARGET,
            targetsSettings = new() { targetSettingsData = [target] },
        };

        var balloon = new BalloonSettingsData
        {
            targetCharacter = speaker,
            ballonType = isOnRight ? BalloonType.LARGE_RIGHT_CHARACTER : BalloonType.LARGE_LEFT_CHARACTER,
            offset = isOnRight ? offsetForRightSpeaker : Vector2.Zero,
            dialogues = [sentence],
        };

        return new()
        {
            tutorialName = name,
            isDone = isDone,
            dialogueSettings = new() { dialogList = [new() { enableFade = false, dialogCharacters = [portrait], balloonSettings = [balloon] }] },
        };
    }
}
