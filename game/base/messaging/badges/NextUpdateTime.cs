namespace Vantor;

/// <summary>The next time at which a badge has to be updated, because something changes then without an answer from the server.</summary>
public struct NextUpdateTime
{
    DateTime? time;

    public readonly bool IsDue => time is { } at && HelperCore.IsFrameToUpdate() && at < GameTimeController.GetServerCurrentTime();

    /// <summary>Adds a time at which something changes. The earliest future time counts; past times are ignored.</summary>
    public void Add(DateTime? moment)
    {
        if (moment > GameTimeController.GetServerCurrentTime() && !(time < moment))
            time = moment;
    }

    public void SetDue() => time = DateTime.MinValue;

    public void Clear() => time = null;
}
