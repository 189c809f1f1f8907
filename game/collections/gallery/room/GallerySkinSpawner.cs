namespace Vantor;

/// <summary>Applies skins to a gallery room, which has five parts that can be exchanged.</summary>
public class GallerySkinSpawner : Component
{
    public const string Basic = "Basic", LampsPartName = "Lights";

    const float LampHeight = 2.7f, LampReach = 4.4f, LampStrength = 1.7f;

    public static readonly SkinSubType[] SkinnableParts =
        [SkinSubType.UPPER_BACKGROUND, SkinSubType.LOWER_BACKGROUND, SkinSubType.SHELVES, SkinSubType.TOTEMS, SkinSubType.CENTRAL_PLATFORM];

    /// <summary>The positions of the lamps: over the shelves, over the platform, and over the background behind the arch.</summary>
    static readonly Vector3[] lampPositions =
        [new(-4, LampHeight, -1.3f), new(4, LampHeight, -1.3f), new(0, LampHeight + 1.2f, 0.9f), new(0, LampHeight, -3.4f)];

    public SkinPin[] pins = [];

    /// <summary>The lamps, which are off while the room is edited. Null if the current skin has none.</summary>
    public SceneObject? lights;

    /// <summary>The models that the exchangeable parts of the room have now.</summary>
    readonly Dictionary<SkinSubType, SceneObject?> skins = SkinnableParts.ToDictionary(static part => part, static _ => (SceneObject?)null);
    bool areLightsOn = true;

    public Colour LampColour { get; set; } = Colour.White;

    protected override void OnCreated() => EnablePins(false);

    /// <summary>Returns the asset address of the model that a skin shows for a part of the room.</summary>
    public static string ConvertToPath(SkinSubType subType, string type) => $"{subType}_{type}".ToLowerInvariant();

    public static string GetModelName(SkinSubType part, string look) => ConvertToPath(part, look);

    /// <summary>Shows a look on a part of the room. Does nothing if the part already has this look.</summary>
    /// <param name="type">The name of the look, such as "gold".</param>
    /// <param name="subType">The part of the room, such as its shelves.</param>
    public async Task Spawn(string type, SkinSubType subType)
    {
        var modelName = GetModelName(subType, look: type);
        var previousModel = skins[subType];
        if (previousModel?.Name == modelName)
            return;

        await GalleryRoomFactory.BuildModelInBackground(modelName);
        if (IsDestroyed)
            return;

        var newModel = await World.Assets.Instantiate(modelName, Object);
        if (newModel is null)
            return;

        // the previous model stays until the new one is loaded
        TryUnspawn(subType);
        skins[subType] = newModel;
        if (subType == SkinSubType.UPPER_BACKGROUND)
            AddLamps(newModel);
        MoveToDefaultLayer(newModel);
    }

    /// <summary>Shows the look that a part of the room has without a skin.</summary>
    public Task SpawnBasicLook(SkinSubType subType) => Spawn(Basic, subType);

    /// <summary>Adds the lamps to a new background. Some backgrounds have no lamps.</summary>
    void AddLamps(SceneObject background)
    {
        lights = background.Children.FirstOrDefault(static child => child.Name == LampsPartName);
        if (lights is null)
            return;

        foreach (var position in lampPositions)
            AddLamp(lights, position);

        // the lamps stay off while the room is edited
        SwitchLamps(areLightsOn);
    }

    void AddLamp(SceneObject parent, Vector3 position)
    {
        var lampObject = new SceneObject("lamp", parent) { LocalPosition = position };
        lampObject.Add<Lamp>(lamp =>
        {
            lamp.Colour = LampColour;
            lamp.LightRadius = LampReach;
            lamp.Intensity = LampStrength;
        });
    }

    /// <summary>Moves an object and all objects below it to the default layer.</summary>
    static void MoveToDefaultLayer(SceneObject part)
    {
        part.Layer = (int)LayerType.DEFAULT;
        foreach (var child in part.Children)
            MoveToDefaultLayer(child);
    }

    /// <summary>Shows a skin on the part of the room for which it is made.</summary>
    /// <param name="configId">The id of the skin. It ends with the part of the room and the name of the look, such as "-shelves-gold".</param>
    public Task Spawn(string configId)
    {
        var idParts = configId.Split('-');
        if (idParts.Length < 2)
        {
            Log.Error("Unexpected skin id format: " + configId);
            return Task.CompletedTask;
        }

        var (partName, look) = (idParts[^2], idParts[^1]);
        if (!Enum.TryParse<SkinSubType>(partName, ignoreCase: true, out var part) || !skins.ContainsKey(part))
        {
            Log.Error("Unexpected SkinSubType: " + partName);
            return Task.CompletedTask;
        }

        return Spawn(type: look, subType: part);
    }

    /// <summary>Shows the basic look on all parts that have no model yet.</summary>
    public async Task SpawnMissingAsBasics()
    {
        foreach (var subType in SkinnableParts)
            if (skins[subType] is null)
                await SpawnBasicLook(subType);
    }

    /// <summary>Shows the applied skins, and the basic look on all other parts. This also removes skins that were only previewed.</summary>
    public async Task ApplySkins(List<SkinBaseData> applied)
    {
        foreach (var skin in applied)
            await Spawn(skin.skinConfigId);

        foreach (var subType in SkinnableParts)
        {
            // the id of a skin contains the part of the room, as in "-shelves-gold"
            var hasSkin = applied.Exists(skin => skin.skinConfigId.Contains($"-{subType}-", StringComparison.OrdinalIgnoreCase));
            if (!hasSkin)
                await SpawnBasicLook(subType);
        }

        // shows the basic look where the model of a skin couldn't be loaded
        await SpawnMissingAsBasics();
    }

    public void TryUnspawn(SkinSubType subType)
    {
        skins[subType]?.Destroy();
        skins[subType] = null;
    }

    /// <summary>Shows or hides the buttons at the parts of the room for which there are skins.</summary>
    public void EnablePins(bool enabled)
    {
        foreach (var pin in pins)
        {
            pin.Initialize();
            pin.SetVisible(enabled);
        }
    }

    public void SelectPin(SkinSubType subType) => Array.ForEach(pins, pin => pin.SetSelect(pin.subType == subType));

    /// <summary>Switches the lamps on or off. Lamps of a skin that is applied later get the same state.</summary>
    public void TryEnableLights(bool enabled)
    {
        areLightsOn = enabled;
        lights?.SetActive(enabled);
    }

    public void SwitchLamps(bool areOn) => TryEnableLights(areOn);
}
