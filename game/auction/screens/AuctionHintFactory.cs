namespace Vantor.UI;

/// <summary>Adds hints to pages of an auction.</summary>
static class AuctionHintFactory
{
    /// <summary>Adds a text above the page's buttons that tells what the player can do with the items.</summary>
    public static SceneObject AddHint(this SceneObject page, LocalizedText text)
    {
        var hint = page.AddChild("hint").PinAt(Anchor.Bottom, size: new(620, 38), offset: new(0, 126));
        hint.AddBackground(Theme.Pill);
        hint.AddText(text, Theme.TextOnGlass with { FontSize = 18, MinFontSize = 13 }).FillParent(Theme.SpacingXS);
        return hint;
    }
}
