namespace Vantor.UI;

/// <summary>Adds the character Ned, the caretaker of the season's house, with a speech balloon.</summary>
static class SeasonPassHouseCaretakerFactory
{
    const float CharacterHeight = 196, CharacterWidth = CharacterHeight * 0.67f;

    /// <summary>Adds Ned in the lower left corner, and the speech balloon in the lower right one.</summary>
    public static void AddCaretaker(SceneObject parent, string speechTextKey)
    {
        var characterSize = new Vector2(CharacterWidth, CharacterHeight);
        parent.AddPicture(Icons.GetModelPicture("character_ned-neutral-full"), characterSize)
            .PinAt(Anchor.BottomLeft, size: characterSize, offset: new(Theme.SpacingS, 4));

        var balloon = parent.AddChild("speech").PinAt(Anchor.BottomRight, size: new(210, 92), offset: new(-Theme.SpacingS, Theme.SpacingL));
        balloon.AddBackground(Theme.Panel with { CornerRadius = 20, EdgeHeight = 4, ShadowWidth = 10, ShadowOffset = 4 });
        balloon.AddText(CurrentSeason.GetSeasonText(speechTextKey), Theme.Message with { FontSize = 16, MinFontSize = 11 }).FillParent(Theme.SpacingS);
    }
}
