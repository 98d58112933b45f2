namespace Vex.RemoteConfigs.Skyloom;

/// <summary>A download from the content host failed.</summary>
/// <param name="responseCode">
/// HTTP status code; 0 if the host didn't respond, -1 if the uncompressed document couldn't be loaded either.
/// </param>
/// <param name="failedResult">Name of the error or status.</param>
/// <param name="loaderType">"Gzip" for the compressed document, "Json" for the uncompressed one.</param>
public sealed class ConfigsLoadException(
    string url,
    string errorMessage,
    long responseCode,
    string failedResult,
    string loaderType,
    Exception? cause = null
)
    : Exception(
        $"loader='{loaderType}', url='{url}', responseCode='{responseCode}', result='{failedResult}', error='{errorMessage}'",
        cause
    )
{
    [Unused]
    public string LoaderType { get; } = loaderType;

    [Unused]
    public string URL { get; } = url;

    [Unused]
    public string FailedResult { get; } = failedResult;

    [Unused]
    public long ResponseCode { get; } = responseCode;

    [Unused]
    public string ErrorMessage { get; } = errorMessage;
}
