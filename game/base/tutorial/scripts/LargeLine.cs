using Vantor.DialogSystem;

namespace Vantor.Tutorial;

/// <summary>Somebody stands before the player in full size, between dark bars. His line, too, ends with the deed.</summary>
public static class LargeLine
{
    /// <summary>The balloon leaves room for a speaker on the left; this far it makes room for one on the right.</summary>
    static readonly Vector2 leftwards = new(-180, 0);

    /// <param name="isOnRight">Where he would hide what he speaks of on the left.</param>
    public static DialogueTutorialState Create(string name, CharacterType speaker, string sentence, TargetObjectSettingsData at, Func<bool>? isDone = null, bool isOnRight = false) => new()
    {
        tutorialName = name,
        isDone = isDone,
        dialogueSettings = new()
        {
            dialogList =
            [
                new()
                {
                    enableFade = false,
                    dialogCharacters = [new() { characterType = speaker, expressionType = ExpressionType.HAPPY, characterPositionType = isOnRight ? CharacterPositionType.DOWN_RIGHT : CharacterPositionType.DOWN_LEFT }],
                    balloonSettings =
                    [
                        new()
                        {
                            targetCharacter = speaker,
                            ballonType = isOnRight ? BalloonType.LARGE_RIGHT_CHARACTER : BalloonType.LARGE_LEFT_CHARACTER,
                            offset = isOnRight ? leftwards : Vector2.Zero,
                            dialogues =
                            [
                                new()
                                {
                                    dialogueText = new(Texts.Guide, sentence),
                                    hasTarget = true,
                                    triggerType = TriggerDialogType.TARGET,
                                    targetsSettings = new() { targetSettingsData = [at] },
                                },
                            ],
                        },
                    ],
                },
            ],
        },
    };
}
