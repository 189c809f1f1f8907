namespace Vantor;

/// <summary>Plays a building's sounds while its page is open.</summary>
static class RoomSoundExtensions
{
    public static void AddSounds(this SceneObject home, BuildingType type, params (SoundName Clip, AudioType Type)[] sounds) =>
        new SceneObject("sounds", home).Add<PageAudioController>(one => one.pageAudioDataList =
            [.. sounds.Select(sound => new PageAudioData
            {
                pages = [BuildingInteriors.GetPageName(type)],
                audioData = new() { audioClip = sound.Clip, audioType = sound.Type },
            })]);
}
