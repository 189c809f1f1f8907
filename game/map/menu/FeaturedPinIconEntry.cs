namespace Vantor;

/// <summary>Button in the map's shortcut bar that opens one pin.</summary>
public class FeaturedPinIconEntry : Component
{
    public BoxGraphic bgImage = null!;
    public Image iconImage = null!;
    public Text pinNameText = null!;
    public SceneObject groupTimer = null!;
    public TimerUI timerUI = null!;
    public Dictionary<MapPinType, VisualSetup> typesSetup = [];

    /// <summary>The map pin that the button opens.</summary>
    GameplayPinData? thisData;
    AddressableAsset<Picture>? statueIcon;

    /// <summary>Shows a map pin on this button. Hides the button if there is no picture for the pin's type.</summary>
    public void Fill(GameplayPinData pin)
    {
        var isOtherPin = thisData?.id != pin.id;
        if (isOtherPin)
        {
            thisData = pin;

            // hides the countdown of the previous pin
            groupTimer.SetActive(false);
            var hasPicture = TryShowPicture(pin);
            if (!hasPicture)
            {
                Object.SetActive(false);
                return;
            }
        }

        // updates the name even if the pin is still the same, because one pin is named after the current season
        pinNameText.Content = pin.GetShortNameByLocationPlace() ?? GetCollectionOrTypeName(pin);
        Object.SetActive(true);
    }

    /// <summary>Shows the background and the icon for a map pin. Returns false if <see cref="typesSetup"/> doesn't contain the pin's type.</summary>
    bool TryShowPicture(GameplayPinData pin)
    {
        if (!typesSetup.TryGetValue(pin.mapPinType, out var setup))
        {
            Log.Error($"The pin type {pin.mapPinType} was not found on the setup dictionary. Please check the setup.");
            return false;
        }

        // a type without a background of its own keeps the default one
        if (setup.bgStyle is not null)
            bgImage.Style = setup.bgStyle;
        iconImage.Picture = Icons.GetModelPicture(setup.icon);

        // the pin of a Big 5 collection shows the collection's statue, as soon as its picture is loaded
        ReleaseStatueIcon();
        if (pin.mapPinType == MapPinType.BIG_FIVE_COLLECTION)
            ReplaceIconByStatue(collectionId: pin.trackingId).Forget();
        return true;
    }

    static string GetCollectionOrTypeName(GameplayPinData pin) => pin.mapPinType == MapPinType.BIG_FIVE_COLLECTION
        ? HelperCore.GetLocalizedCollection(pin.trackingId)
        : HelperCore.GetLocalizedMapPinTypeName(pin.mapPinType);

    async Task ReplaceIconByStatue(string collectionId) =>
        statueIcon = await HelperCore.LoadImageSpriteAsync(iconImage, HelperCity.GetStatueIconId(collectionId, isBase: false));

    void ReleaseStatueIcon()
    {
        statueIcon?.Release();
        statueIcon = null;
    }

    /// <param name="callback">Called when the countdown has ended.</param>
    public void FillTimer(bool show, DateTime? endDateTime, Action callback)
    {
        groupTimer.SetActive(show);
        if (show)
            timerUI.SetTimer(endDateTime, callback);
    }

    public void OnClick() => HelperCore.GoToMapPin(thisData?.id, enterPin: true);

    protected override void OnDestroyed() => ReleaseStatueIcon();

    /// <summary>How the shortcuts to map pins of one type look.</summary>
    /// <param name="bgStyle">Background of the button, or null to keep the default one.</param>
    /// <param name="icon">Name of the 3D model whose picture is used as the icon.</param>
    public sealed record VisualSetup(BoxStyle? bgStyle, string icon);
}
