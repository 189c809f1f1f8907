namespace Vantor.UI;

/// <summary>A popup with a photo of the complete monument.</summary>
public class PopupCongratulationStatueView : Component
{
    const float PhotoWidth = 400, PictureSize = 320;

    static readonly BoxStyle skyStyle = new()
    {
        FillColour = Colour.FromHex("8CCBE8"),
        GradientBottomColour = Colour.FromHex("D9F0E4"),
        CornerRadius = 4,
    };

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
        view.BuildPhoto(photo);
        view.panelGroup = root.AddWindowTransition(fadingWindow: window, growingPanel: photo);

        return root.Add<UIPage>(page =>
        {
            page.showOn = [DecorationPageNames.MonumentPhoto];
            page.onEnterPage.Add(view.Fill);
        });
    }

    /// <summary>Builds the photo: the monument before the sky, its name, and the button that closes the popup.</summary>
    void BuildPhoto(SceneObject photo)
    {
        photo.Rect!.PlaceAtAnchor(Anchor.Centre, size: new(PhotoWidth, 500));
        const float clockwiseTiltDegrees = 3;
        photo.LocalEulerAngles = new(0, 0, -clockwiseTiltDegrees);
        photo.Add<CachedUiLayer>();
        photo.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 8, EdgeHeight = 0 });
        AddMonument(photo);

        collectionName = photo.AddEmptyText(Theme.Heading with { FontSize = 22, Align = TextAlign.Centre });
        collectionName.PinAt(Anchor.Bottom, size: new(PhotoWidth - 50, 60), offset: new(0, 76));

        const float buttonWidth = 240, buttonHeight = 52;
        var buttonLabel = DecorationTexts.GetLocalizedText("into_the_album");
        var closeButton = photo.AddActionButton(ButtonStyle.Primary, buttonLabel, Close, buttonWidth, buttonHeight);
        closeButton.PinAt(Anchor.Bottom, size: new(buttonWidth, buttonHeight), offset: new(0, 16));
        closeButton.PressOnEnterKey().PressOnBackKey();
    }

    /// <summary>Adds the picture of the monument, and behind it a sky that is a little larger.</summary>
    void AddMonument(SceneObject photo)
    {
        var skySize = new Vector2(PhotoWidth - 40, PictureSize + 20);
        photo.AddChild("sky").PinAt(Anchor.Top, skySize, offset: new(0, -20)).AddBackground(skyStyle);
        collectionImage = photo.AddEmptyPicture(PictureSize);
        collectionImage.PinAt(Anchor.Top, size: new(PictureSize), offset: new(0, -30));
    }

    public void Fill() => LoadAndShow().Forget();

    /// <summary>Fills the photo with the name and picture of the selected collection's monument, and then shows it.</summary>
    async Task LoadAndShow()
    {
        HelperCity.ReleaseIcon(loadedIcon);
        var collection = GameData.Collections.selectedCollectionData;
        var save = GameData.Collections.selectedCollectionSaveData;
        if (collection is not null && save is not null)
        {
            var level = save.GetInProgressStatueLevel();
            collectionName.Content = HelperCore.GetLocalizedCollection(collection);
            loadedIcon = await StatuePopupElementFactory.LoadStatuePicture(save.collectionId, collectionImage, level, collection.collectionType);
        }

        // the popup may have been removed while the picture was loading
        if (IsDestroyed)
            return;

        HelperCore.TriggerAudio("monument_photo");
        panelGroup.Show();
    }

    /// <summary>Returns to the city, where the rewards fly from the monument to the balances.</summary>
    public void Close()
    {
        var monumentId = GameData.Collections.selectedCollectionData?.collectionId ?? "";
        panelGroup.Hide();
        Send(new TriggerClosePopup(closeAllPopups: true));
        GameData.Collections.ResetSelectedCollection();

        if (GameData.City.GetStatueBuildingByConfigId(monumentId) is StatueBuildingView monument)
        {
            monument.ShowRewardsAndReturnToCity(areRewardsWaiting: true);
            return;
        }

        // without a monument in the city, the rewards go to the balances at once
        Send(new TriggerChangePage(CityPages.Main));
        HelperCore.ApplyDelayedUpdates();
    }

    protected override void OnDestroyed() => loadedIcon = HelperCity.ReleaseIcon(loadedIcon);
}
