namespace Vantor;

/// <summary>Adds the profile popup to the city.</summary>
public sealed class PlayerProfileFeature : IFeature
{
    public void AddTo(World world) =>
        ScenePages.AddPage(world, new(PopupCustomizePlayer.PageName, static canvas => PopupCustomizePlayer.Build(canvas).page) { IsPopup = true });
}
