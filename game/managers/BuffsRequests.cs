namespace Vantor;

public static class BuffsRequests
{
    const int RetryCount = 2;

    /// <summary>Hires a manager for free. This is possible only the first time.</summary>
    public static Task<WebResult<GameResponseBase>> PostBuffsFirstBuff(string id) =>
        new PostAPIWebRequest(EndpointType.PostBuffsFirstBuff)
        {
            Body = new HireFreeManagerRequest { buffId = id },
            canFail = true,
            canFailAutoRetriesCount = RetryCount,
        }.Request<GameResponseBase>();
}
