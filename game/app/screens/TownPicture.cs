namespace Vantor.UI;

/// <summary>Draws the picture of the town behind the game's name, while the city isn't loaded.</summary>
static class TownPicture
{
    public static void Build(SceneObject cover)
    {
        cover.BackgroundPicture("town");
        Shade("shade above", 0.62f, 1, Theme.ShadeAbove);
        Shade("shade below", 0, 0.3f, Theme.ShadeBelow);
        Logo.Build(cover).SetPosition(1);

        void Shade(string name, float from, float to, BoxStyle style)
        {
            var shade = cover.Child(name);
            shade.Rect!.Stretch();
            shade.Rect.AnchorMin = new(0, from);
            shade.Rect.AnchorMax = new(1, to);
            shade.AddBackground(style);
        }
    }
}
