namespace Vantor.UI;

/// <summary>Draws the picture of the town behind the game's name, while the city isn't loaded.</summary>
static class CityPictureFactory
{
    /// <summary>Adds the picture with a shade along its upper and its lower edge, and the logo near the top.</summary>
    public static void AddCityPicture(SceneObject parent)
    {
        parent.AddBackgroundPicture("town");
        AddShade("shade above", Theme.TopShade, bottomEdge: 0.62f, topEdge: 1);
        AddShade("shade below", Theme.BottomShade, bottomEdge: 0, topEdge: 0.3f);
        LogoFactory.AddLogo(parent).PlaceLogoNearTop();

        // the edges are fractions of the picture's height
        void AddShade(string name, BoxStyle style, float bottomEdge, float topEdge)
        {
            var shade = parent.AddChild(name);
            shade.Rect!.FillParent();
            shade.Rect.AnchorMin = new(0, bottomEdge);
            shade.Rect.AnchorMax = new(1, topEdge);
            shade.AddBackground(style);
        }
    }
}
