using Vantor.DialogSystem;

namespace Vantor.Tutorial;

/// <summary>Somebody stands before the player in full size, between dark bars. His line, too, ends with the deed.</summary>
public static class LargeLine
{
    public static DialogueTutorialState Create(string name, CharacterType speaker, string sentence, TargetObjectSettingsData at, Func<bool>? isDone = null) => new()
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
                    dialogCharacters = [new() { characterType = speaker, expressionType = ExpressionType.HAPPY }],
                    balloonSettings =
                    [
                        new()
                        {
                            targetCharacter = speaker,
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
