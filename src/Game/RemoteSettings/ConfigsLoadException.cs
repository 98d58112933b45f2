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
    public string LoaderType { get; } = loaderType;

    public string URL { get; } = url;

    public string FailedResult { get; } = failedResult;

    public long ResponseCode { get; } = responseCode;

    public string ErrorMessage { get; } = errorMessage;
}
