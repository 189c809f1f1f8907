namespace Vantor.UI.Kit;

/// <summary>The page on which every part of the interface is looked at and tried.</summary>
public sealed class KitFeature : IFeature
{
    const int FirstBoxIcon = 32;

    /// <summary>The icons of boxes and cars, which have no name in texts: the settings give their numbers.</summary>
    static readonly string[] boxesAndCars = ["bronze_box", "silver_box", "gold_box", "pickup", "van", "box_truck", "monster_truck"];

    public void AddTo(World world)
    {
        TextIcons.Find = static number => Icons.Get(boxesAndCars.ElementAtOrDefault(number - FirstBoxIcon) ?? NameOf((EnumIcons)number));
        world.Scenes.Register("kit", KitPage.Build);
        KitPages.Register(world);
    }

    /// <summary>The white sign of collections lies on coloured discs; in a text it needs a colour of its own.</summary>
    static string NameOf(EnumIcons icon) => icon == EnumIcons.COLLECTION ? "collection_dark" : icon.ToString().ToLowerInvariant();
}
