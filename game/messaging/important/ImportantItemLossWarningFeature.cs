namespace Vantor;

/// <summary>Adds the popup that asks before the player gives away items that a collection needs.</summary>
public sealed class ImportantItemLossWarningFeature : IFeature
{
    public void AddTo(World world) =>
        ScenePages.AddPage(world, new(ImportantItemConfirmationView.PageName, ImportantItemConfirmationView.Build) { IsPopup = true });
}
