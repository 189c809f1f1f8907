namespace Vantor;

/// <summary>Plays a building's sounds while its page is open.</summary>
static class RoomSounds
{
    public static void Heard(this SceneObject home, BuildingType type, params (SoundName Clip, AudioType Type)[] sounds) =>
        new SceneObject("sounds", home).Add<PageAudioController>(one => one.pageAudioDataList =
            [.. sounds.Select(sound => new PageAudioData { pages = [Interiors.NameOf(type)], audioData = new() { audioClip = sound.Clip, audioType = sound.Type } })]);
}
