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

    GameplayPinData? thisData;
    AddressableAsset<Picture>? statueIcon;

    public void Fill(GameplayPinData pin)
    {
        if (thisData?.id != pin.id)
        {
            thisData = pin;
            groupTimer.SetActive(false);
            if (!typesSetup.TryGetValue(pin.mapPinType, out var setup))
            {
                Log.Error($"The pin type {pin.mapPinType} was not found on the setup dictionary. Please check the setup.");
                Object.SetActive(false);
                return;
            }

            if (setup.bgStyle is { } background)
                bgImage.Style = background;
            iconImage.Picture = Icons.GetPortrait(setup.icon);
            ShowStatueIcon(pin).Forget();
        }

        // updates the name even if the map pin is still the same, because the pin of the season changes its name with each season
        pinNameText.Content = pin.GetShortNameByLocationPlace()
            ?? (pin.mapPinType == MapPinType.BIG_FIVE_COLLECTION
                ? HelperCore.GetLocalizedCollection(pin.trackingId)
                : HelperCore.GetLocalizedMapPinTypeName(pin.mapPinType));
        Object.SetActive(true);
    }

    /// <summary>Shows the statue of a Big 5 collection as the icon if the map pin belongs to one.</summary>
    async Task ShowStatueIcon(GameplayPinData pin)
    {
        statueIcon?.Release();
        statueIcon = null;
        if (pin.mapPinType == MapPinType.BIG_FIVE_COLLECTION)
            statueIcon = await HelperCore.LoadImageSpriteAsync(iconImage, HelperCity.GetStatueIconId(pin.trackingId, isBase: false));
    }

    public void FillTimer(bool show, DateTime? endDateTime, Action callback)
    {
        groupTimer.SetActive(show);
        if (show)
            timerUI.SetTimer(endDateTime, callback);
    }

    public void OnClick() => HelperCore.GoToMapPin(thisData?.id, enterPin: true);

    protected override void OnDestroyed() => statueIcon?.Release();

    /// <summary>How the shortcuts to map pins of one type look.</summary>
    /// <param name="bgStyle">Background of the button, or null to keep the default one.</param>
    /// <param name="icon">Name of the 3D model whose picture is used as the icon.</param>
    public sealed record VisualSetup(BoxStyle? bgStyle, string icon);
}
