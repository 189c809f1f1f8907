namespace Vantor.UI;

/// <summary>The town as a picture under the game's name, for as long as the town itself does not stand.</summary>
static class TownPicture
{
    public static void Build(SceneObject cover)
    {
        cover.Art("town");
        Shade("shade above", 0.62f, 1, Theme.ShadeAbove);
        Shade("shade below", 0, 0.3f, Theme.ShadeBelow);
        Logo.Build(cover).Lifted(1);

        void Shade(string name, float from, float to, BoxStyle style)
        {
            var shade = cover.Child(name);
            shade.Rect!.Stretch();
            shade.Rect.AnchorMin = new(0, from);
            shade.Rect.AnchorMax = new(1, to);
            shade.Painted(style);
        }
    }
}
