namespace Vantor;

/// <summary>The first of the moments at which something changes without a word from the server.</summary>
public struct NextLook
{
    DateTime? time;

    public readonly bool IsDue => time is { } at && HelperCore.IsFrameToUpdate() && at < GameTimeController.GetServerCurrentTime();

    /// <summary>What has passed already changes nothing more.</summary>
    public void Add(DateTime? moment)
    {
        if (moment > GameTimeController.GetServerCurrentTime() && !(time < moment))
            time = moment;
    }

    public void Hurry() => time = DateTime.MinValue;

    public void Forget() => time = null;
}
