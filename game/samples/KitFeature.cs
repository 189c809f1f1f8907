namespace Vantor.UI.Kit;

/// <summary>Adds the kit page, which shows all parts of the interface.</summary>
public sealed class KitFeature : IFeature
{
    const int FirstBoxIcon = 32;

    /// <summary>Icons of mystery boxes and cars. The settings refer to them by number; the first one has the number <see cref="FirstBoxIcon"/>.</summary>
    static readonly string[] boxesAndCars = ["bronze_box", "silver_box", "gold_box", "pickup", "van", "box_truck", "monster_truck"];

    public void AddTo(World world)
    {
        TextIcons.Find = static number => Icons.Get(boxesAndCars.ElementAtOrDefault(number - FirstBoxIcon) ?? NameOf((EnumIcons)number));
        world.Scenes.Register("kit", KitPage.Build);
        KitPageSection.Register(world);
    }

    /// <summary>Returns the name of an icon in texts. The collection icon has a dark variant, because the white one is made for coloured backgrounds.</summary>
    static string NameOf(EnumIcons icon) => icon == EnumIcons.COLLECTION ? "collection_dark" : icon.ToString().ToLowerInvariant();
}
