namespace Vantor.UI;

/// <summary>The button that shows and hides the net worth labels over the items.</summary>
public class ItemNetworthToggleButton : Component
{
    public GalleryView galleryView = null!;
    public SceneObject networthTooltipsEnabledImage = null!, networthTooltipsDisabledImage = null!;
    public Button buttonUI = null!;

    protected override void OnEnabled() => Show(GameData.Galleries.networthTooltipsEnabled);

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;

        // an empty room has no labels to show
        var hasItems = GameData.Galleries.selectedGallery?.GetCurrentRoom()?.IsEmpty == false;
        buttonUI.IsInteractable = hasItems;
    }

    public void ToggleNetworthTooltips()
    {
        var isOn = galleryView.ToggleNetworthTooltips();
        Show(isOn);
        if (isOn)
            GameData.Galleries.OnNetworthViewed();
    }

    void Show(bool isOn)
    {
        networthTooltipsEnabledImage.SetActive(isOn);
        networthTooltipsDisabledImage.SetActive(!isOn);
    }
}
