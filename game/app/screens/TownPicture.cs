namespace Vantor.UI;

/// <summary>Draws the picture of the town behind the game's name, while the city isn't loaded.</summary>
static class TownPicture
{
    public static void Build(SceneObject cover)
    {
        cover.BackgroundPicture("town");
        AddShade("shade above", 0.62f, 1, Theme.ShadeAbove);
        AddShade("shade below", 0, 0.3f, Theme.ShadeBelow);
        Logo.Build(cover).SetPosition(1);

        void AddShade(string name, float minAnchorY, float maxAnchorY, BoxStyle style)
        {
            var shade = cover.Child(name);
            shade.Rect!.Stretch();
            shade.Rect.AnchorMin = new(0, minAnchorY);
            shade.Rect.AnchorMax = new(1, maxAnchorY);
            shade.AddBackground(style);
        }
    }
}
