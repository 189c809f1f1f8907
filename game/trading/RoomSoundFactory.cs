namespace Vantor;

/// <summary>Adds the sounds of a building's room, which play while the building's page is open.</summary>
static class RoomSoundFactory
{
    public static void AddRoomSounds(this SceneObject parent, BuildingType building, params (SoundName Clip, AudioType Type)[] sounds) =>
        new SceneObject("sounds", parent).Add<PageAudioController>(controller => controller.pageAudioDataList =
            [.. sounds.Select(sound => new PageAudioData
            {
                pages = [BuildingPageRegistry.GetPageName(building)],
                audioData = new() { audioClip = sound.Clip, audioType = sound.Type },
            })]);
}
