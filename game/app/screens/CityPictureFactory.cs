namespace Vantor.UI;

/// <summary>Draws the picture of the town behind the game's name, while the city isn't loaded.</summary>
static class CityPictureFactory
{
    public static void AddCityPicture(SceneObject parent)
    {
        parent.AddBackgroundPicture("town");
        AddShade("shade above", 0.62f, 1, Theme.TopShade);
        AddShade("shade below", 0, 0.3f, Theme.BottomShade);
        LogoFactory.AddLogo(parent).PlaceLogoBetweenCentreAndTop(1);

        void AddShade(string name, float minAnchorY, float maxAnchorY, BoxStyle style)
        {
            var shade = parent.AddChild(name);
            shade.Rect!.FillParent();
            shade.Rect.AnchorMin = new(0, minAnchorY);
            shade.Rect.AnchorMax = new(1, maxAnchorY);
            shade.AddBackground(style);
        }
    }
}
