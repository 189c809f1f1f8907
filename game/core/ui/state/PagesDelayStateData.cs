namespace Vantor.RuntimeData;

/// <summary>The moment after a change of the screen in which taps on the city and some buttons are refused.</summary>
public class PagesDelayStateData
{
    const float TIME_PAGES_DELAY = 1;

    public bool pagesDelayState;

    /// <summary>Seconds left.</summary>
    public float curentPagesDelayTime;

    /// <summary>The page that started the last delay of a page.</summary>
    public string lastPageDelay = "";

    /// <summary>Begins, or begins anew.</summary>
    public void SetPagesDelayState() => (pagesDelayState, curentPagesDelayTime) = (true, TIME_PAGES_DELAY);

    public void SetNotPagesDelay() => (pagesDelayState, curentPagesDelayTime) = (false, 0);

    public void CountTime(float seconds) => curentPagesDelayTime -= seconds;
}
