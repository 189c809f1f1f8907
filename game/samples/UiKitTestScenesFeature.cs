namespace Vantor.UI.Kit;

/// <summary>Adds a sample page with all elements of the interface kit.</summary>
public sealed class UiKitTestScenesFeature : IFeature
{
    const int FirstBoxIcon = 32;

    /// <summary>The icons of mystery boxes and cars. Texts refer to them by number, starting with <see cref="FirstBoxIcon"/>.</summary>
    static readonly string[] boxAndCarIcons = ["bronze_box", "silver_box", "gold_box", "pickup", "van", "box_truck", "monster_truck"];

    public void AddTo(World world)
    {
        RichTextResources.FindIconByNumber = static number =>
            Icons.Get(boxAndCarIcons.ElementAtOrDefault(number - FirstBoxIcon) ?? GetIconName((EnumIcons)number));
        world.Scenes.Register("kit", UiKitTestScene.Build);
        UiKitPageSamples.RegisterOnDemandPages(world);
    }

    /// <summary>Returns the name of the picture that shows an icon in a text. Texts use the dark variant of the collection icon.</summary>
    static string GetIconName(EnumIcons icon) => icon == EnumIcons.COLLECTION ? "collection_dark" : icon.ToString().ToLowerInvariant();
}
