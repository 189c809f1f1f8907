namespace Vantor.UI;

/// <summary>A popup with a photo of the complete monument.</summary>
public class PopupCongratulationStatueView : Component
{
    const float Width = 400, Picture = 320;

    public Image collectionImage = null!;
    public Text collectionName = null!;
    public BaseTransition panelGroup = null!;

    AddressableAsset<Picture>? loadedIcon;

    static RuntimeCollectionScriptableData Collections => DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("picture of a monument").FillParent();
        var view = root.Add<PopupCongratulationStatueView>();
        var window = root.Child("window").FillParent();
        window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        var photo = window.Child("photo");
        photo.Rect!.PlaceAt(new(0.5f), new(Width, 500));
        photo.LocalAngles = new(0, 0, -3);
        photo.Add<TextureLayer>();
        photo.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { Radius = 8, Edge = 0 });
        photo.Child("sky").PinAt(new(0.5f, 1), new(Width - 40, Picture + 20), new(0, -20))
            .AddBackground(new BoxStyle { Fill = Colour.FromHex("8CCBE8"), FillBelow = Colour.FromHex("D9F0E4"), Radius = 4 });
        view.collectionImage = photo.Picture(null, Picture);
        view.collectionImage.Object.PinAt(new(0.5f, 1), new(Picture), new(0, -30));
        view.collectionName = photo.Text("", Theme.Heading with { Size = 22, Align = TextAlign.Centre });
        view.collectionName.Object.PinAt(new(0.5f, 0), new(Width - 50, 60), new(0, 76));
        var button = photo.ActionButton(ButtonStyle.Buy, DecorationTexts.Of("into_the_album"), view.Close, 240, 52).PressOnEnter();
        button.Object.PinAt(new(0.5f, 0), new(240, 52), new(0, 16)).Add<BackButtonUI>(back => back.button = button.button);
        view.panelGroup = root.AddWindowTransition(window, photo);
        return root.Add<UIPage>(page =>
        {
            page.showOn = [DecorationPages.Congratulation];
            page.onEnterPage.Add(view.Fill);
        });
    }

    public void Fill() => Load().Forget();

    async Task Load()
    {
        HelperCity.ReleaseIcon(loadedIcon);
        if (Collections is { selectedCollectionData: { } collection, selectedCollectionSaveData: { } save })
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
        Collections.ResetSelectedCollection();
    }

    protected override void OnDestroyed() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
}
