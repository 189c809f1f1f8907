namespace Vantor.Audio;

/// <summary>Plays the sounds that belong to a page when the player opens it.</summary>
public class PageAudioController : Component
{
    readonly Listeners listeners = new();

    public bool onAwakeAudio;
    public string pageName = "";
    public List<PageAudioData> pageAudioDataList = [];

    /// <summary>The sounds that were started by the previous page. If the next page has them too, they don't start again.</summary>
    public List<PageAudioData> lastPlayPageAudiosData = [];

    protected override void OnEnabled()
    {
        listeners.Add<TriggerChangePage>(OnChangePage);
        if (onAwakeAudio)
            PlayByPage(pageName);
    }

    /// <summary>Stops the ambience of this scene, which would otherwise go on in the next one. Music goes on until the next scene replaces it.</summary>
    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        foreach (var pageAudio in lastPlayPageAudiosData)
            if (pageAudio.audioData.audioType == AudioType.AMBIENCE)
                StopAudioEvent(pageAudio);

        // forgets the last page's sounds, so that they start again when the player returns to it
        lastPlayPageAudiosData = [];
    }

    void OnChangePage(TriggerChangePage e) => PlayByPage(e.pageState);

    /// <summary>Starts the sounds of a page, except those that go on since the previous page. For a page without sounds, nothing changes.</summary>
    public void PlayByPage(string page)
    {
        var pageAudios = pageAudioDataList.FindAll(pageAudio => pageAudio.pages.Contains(page));
        if (pageAudios.Count == 0)
            return;

        foreach (var pageAudio in pageAudios)
            if (!lastPlayPageAudiosData.Contains(pageAudio))
                PlayAudioEvent(pageAudio);

        var soundsThatGoOn = pageAudios.FindAll(static pageAudio => !pageAudio.canPlayAgain);
        lastPlayPageAudiosData = soundsThatGoOn;
    }

    public void PlayAudioEvent(PageAudioData pageAudioData) => Send(new TriggerAudio(pageAudioData.audioData));

    public void StopAudioEvent(PageAudioData pageAudioData) => Send(new TriggerAudio(pageAudioData.audioData, mustStop: true));
}
