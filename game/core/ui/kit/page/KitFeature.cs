using Engine;
using Vantor.App;

namespace Vantor.UI.Kit;

/// <summary>The page on which every part of the interface is looked at and tried.</summary>
public sealed class KitFeature : IFeature
{
    public void AddTo(World world)
    {
        TextIcons.Find = static index => Icons.Get(((EnumIcons)index).ToString().ToLowerInvariant());
        world.Scenes.Register("kit", KitPage.Build);
        KitPages.Register(world);
    }
}
