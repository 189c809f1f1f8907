namespace Vantor;

/// <summary>Adds the sounds of a building's room, which play while the building's page is open.</summary>
static class RoomSoundFactory
{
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
