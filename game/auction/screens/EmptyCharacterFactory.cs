namespace Vantor.UI;

/// <summary>Adds the picture of a character that isn't known yet.</summary>
static class EmptyCharacterFactory
{
    /// <summary>Adds a picture that stays empty until <see cref="UICharacter.FillCharacter"/> chooses the character.</summary>
    public static UICharacter AddEmptyCharacter(this SceneObject parent, float size, CharacterSize framing = CharacterSize.ICON)
    {
        var character = parent.AddCharacter(CharacterType.NONE, size: size, framing: framing);
        character.onAwake = false;
        return character;
    }
}
