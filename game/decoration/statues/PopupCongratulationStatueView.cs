namespace Vantor.UI;

/// <summary>A popup with a photo of the complete monument.</summary>
public class PopupCongratulationStatueView : Component
{
    const float PhotoWidth = 400, PictureSize = 320;

    public Image collectionImage = null!;
    public Text collectionName = null!;
    public BaseTransition panelGroup = null!;

    AddressableAsset<Picture>? loadedIcon;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("picture of a monument").FillParent();
        var view = root.Add<PopupCongratulationStatueView>();
        var window = root.AddChild("window").FillParent();
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        var photo = window.AddChild("photo");
        photo.Rect!.PlaceAtAnchor(new(0.5f), new(PhotoWidth, 500));
        photo.LocalEulerAngles = new(0, 0, -3);
        photo.Add<CachedUiLayer>();
        photo.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 8, EdgeHeight = 0 });
        photo.AddChild("sky").PinAt(Anchor.Top, size: new(PhotoWidth - 40, PictureSize + 20), offset: new(0, -20))
            .AddBackground(new BoxStyle { FillColour = Colour.FromHex("8CCBE8"), GradientBottomColour = Colour.FromHex("D9F0E4"), CornerRadius = 4 });
        view.collectionImage = photo.AddEmptyPicture(PictureSize);
        view.collectionImage.PinAt(Anchor.Top, size: new(PictureSize), offset: new(0, -30));
        view.collectionName = photo.AddEmptyText(Theme.Heading with { FontSize = 22, Align = TextAlign.Centre });
        view.collectionName.PinAt(Anchor.Bottom, size: new(PhotoWidth - 50, 60), offset: new(0, 76));
        var button = photo.AddActionButton(ButtonStyle.Primary, DecorationTexts.GetLocalizedText("into_the_album"), view.Close, 240, 52).PressOnEnterKey();
        button.Object.PinAt(Anchor.Bottom, size: new(240, 52), offset: new(0, 16)).Add<BackButtonUI>(back => back.button = button.button);
        view.panelGroup = root.AddWindowTransition(window, photo);
        return root.Add<UIPage>(page =>
        {
            page.showOn = [DecorationPageNames.MonumentPhoto];
            page.onEnterPage.Add(view.Fill);
        });
    }

    public void Fill() => LoadAndShow().Forget();

    async Task LoadAndShow()
    {
        HelperCity.ReleaseIcon(loadedIcon);
        if (GameData.Collections is { selectedCollectionData: { } collection, selectedCollectionSaveData: { } save })
        {
            collectionName.Content = HelperCore.GetLocalizedCollection(collection);
            loadedIcon = await HelperCity.LoadStatueIcon(save.collectionId, collectionImage,
                save.GetInProgressStatueLevel(), collection.collectionType, isBase: false);
        }

        if (IsDestroyed)
            return;

        HelperCore.TriggerAudio("monument_photo");
        panelGroup.DoTween(true);
    }

    public void Close()
    {
        panelGroup.DoTween(false);
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerChangePage(CityPages.Main));
        GameData.Collections.ResetSelectedCollection();
    }

    protected override void OnDestroyed() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
}
