namespace Vantor;

/// <summary>Adds the sounds of a building's room.</summary>
static class RoomSoundFactory
{
    /// <summary>Adds sounds that play while the page of a building is open.</summary>
    public static void AddRoomSounds(this SceneObject parent, BuildingType building, params (SoundName Clip, AudioType Type)[] sounds)
    {
        var pageName = BuildingPageRegistry.GetPageName(building);
        var pageSounds = sounds.Select(sound => new PageAudioData
        {
            pages = [pageName],
            audioData = new() { audioClip = sound.Clip, audioType = sound.Type },
        });
        new SceneObject("sounds", parent).Add<PageAudioController>(controller => controller.pageAudioDataList = [.. pageSounds]);
    }
}
