namespace Vantor;

/// <summary>Button that leads to one pin of the map.</summary>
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

    /// <summary>How pins of one type look in the shortcut bar.</summary>
    /// <param name="bgStyle">Background of the button; null keeps the default.</param>
    /// <param name="icon">Name of the model whose portrait is the icon.</param>
    public sealed record VisualSetup(BoxStyle? bgStyle, string icon);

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
            if (setup.bgStyle is { } ground)
                bgImage.Style = ground;
            iconImage.Picture = Icons.Portrait(setup.icon);
            ShowStatue(pin).Forget();
        }
        // a season pin changes its name with the season
        pinNameText.Content = pin.GetShortNameByLocationPlace()
            ?? (pin.mapPinType == MapPinType.BIG_FIVE_COLLECTION
                ? HelperCore.GetLocalizedCollection(pin.trackingId)
                : HelperCore.GetLocalizedMapPinTypeName(pin.mapPinType));
        Object.SetActive(true);
    }

    /// <summary>Uses the statue of a great collection as its icon.</summary>
    async Task ShowStatue(GameplayPinData pin)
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

    public void OnClick() => HelperCore.GoToGameplayPin(null, thisData?.id, enterPin: true);

    protected override void OnDestroyed() => statueIcon?.Release();
}
