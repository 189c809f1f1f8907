using Vantor.SettingsData;

namespace Vantor.Databases;

/// <summary>All kinds of mystery boxes, by id.</summary>
public class DatabaseMysteryBoxesScriptable : BaseScriptableObject
{
    Dictionary<string, SettingsMysteryBoxData>? mysteryBoxesDictionary;

    /// <summary>Keeps the boxes that are stored with the game, whatever the server sends.</summary>
    public bool useLocalSettings;
    public List<SettingsMysteryBoxData> mysteryBoxes = [];

    public SettingsMysteryBoxData? GetMysteryBoxById(string id)
    {
        if (mysteryBoxesDictionary is null)
        {
            mysteryBoxesDictionary = [];
            foreach (var box in mysteryBoxes)
                mysteryBoxesDictionary[box.id] = box;
        }
        return mysteryBoxesDictionary.GetValueOrDefault(id);
    }

    public void InitializeFromRemote(SettingsMysteryBoxData[] boxes)
    {
        if (useLocalSettings)
            return;
        mysteryBoxes = [.. boxes];
        mysteryBoxesDictionary = null;
    }
}
